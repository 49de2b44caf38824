import { expect, test } from '../testSite'

test('both speech engines speak a number to its end, and a missing clip doesn\'t block the application', async ({ page }) => {
  // Speech is played by audio elements. Record the URL path of each clip that was played to its end.
  const playedClips: string[] = []
  await page.exposeFunction('hear', (address: string) => playedClips.push(decodeURIComponent(new URL(address).pathname)))
  await page.addInitScript(() => {
    window.Audio = class extends Audio {
      constructor(src?: string) {
        super(src)
        this.addEventListener('playing', () => {
          // The page title 来电 (incoming call) simulates a phone call, which pauses the speech.
          if (document.title === '来电')
            this.pause()
          document.title = ''
        })
        this.addEventListener('ended', () => (window as unknown as { hear: (address: string) => void }).hear(this.currentSrc))
      }
    }
  })
  await page.goto('/tests/voice/index.html')
  await page.waitForFunction(() => window.say)

  // Let the service create the clips in advance. On a slow machine, this takes longer than the page waits for a clip.
  const clips = ['/tts/xf1/1/第二题减一千二百零五.mp3', '/tts/bd1/第二题/1.mp3', '/tts/bd1/十二/1.mp3']
  for (const clip of clips)
    expect((await page.request.get(clip)).ok()).toBe(true)

  await page.evaluate(() => window.say('xfyun', '-', '1205'))
  expect(playedClips).toEqual(clips.slice(0, 1))
  await page.evaluate(() => window.say('baidu', '+', '12'))
  expect(playedClips).toEqual(clips)

  // A phone call pauses the speech, although the application didn't pause it. The number must be spoken again.
  await page.evaluate(() => {
    document.title = '来电'
    return window.say('xfyun', '-', '1205')
  })
  expect(await page.title()).toBe('')
  expect(playedClips).toEqual([...clips, clips[0]])

  // When headphones are unplugged, all other sounds are suspended until the user touches the page.
  const touchPage = () => page.mouse.click(5, 5)
  const getAudioState = () => page.evaluate(() => Howler.ctx.state)
  await touchPage()
  await page.waitForFunction(() => (Howler as unknown as { _audioUnlocked: boolean })._audioUnlocked)
  await page.evaluate(() => Howler.ctx.suspend())
  expect(await getAudioState()).toBe('suspended')
  await touchPage()
  await expect.poll(getAudioState).toBe('running')

  await page.route('**/tts/**', route => route.abort())
  await page.evaluate(() => window.say('xfyun', '+', '7'))
  expect(playedClips).toHaveLength(4)
})
