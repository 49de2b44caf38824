/**
 * The practice engine runs a list of drills inside another screen:
 *
 *     const practice = usePractice({ onClosed: reload, onHomeworkCompleted: showPoster })
 *     practice.run([{ qa, title, data }], { submitTo: { homework: homework.id, tasks: [task.id] } })
 *
 *     <PracticeView :practice>
 *       …the screen's own content
 *     </PracticeView>
 *
 * The engine hides the side menu while a drill runs, checks the answers, and shows and submits the result. Then the
 * student can repeat all questions or only the wrong questions. If the student closes an attempt, its remaining steps
 * are cancelled, but a result that is already complete is still submitted.
 */
export { default as PracticeView } from './PracticeView.vue'
export { default as ResultMain } from './ResultMain.vue'
export { usePractice } from './usePractice'
