/**
 * The practice engine. A screen that runs drills hands in a list and says what is its own:
 *
 *     const practice = usePractice({ onLeft: reload, onCompleted: showPoster })
 *     practice.run([{ qa, title, data }], { submit: { homework: homework.id, tasks: [task.id] } })
 *
 *     <PracticeView :practice>
 *       …the screen's own view
 *     </PracticeView>
 *
 * The engine hides the side menu while a drill runs, judges the answers, shows the result, hands it in, and lets the
 * student do everything or only the wrong questions again. Whatever waits ends with the run that it belongs to.
 */
export { default as PracticeView } from './PracticeView.vue'
export { default as ResultMain } from './ResultMain.vue'
export { usePractice } from './usePractice'
