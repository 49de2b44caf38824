import { expect, test } from '../site'

test('a number is read to its end by either engine, and silence doesn\'t hold anyone up', async ({ page }) => {
  // Speech is played by the page's own audio elements: each tells when it has been heard to its end.
  const heard: string[] = []
  await page.exposeFunction('hear', (address: string) => heard.push(decodeURIComponent(new URL(address).pathname)))
  await page.addInitScript(() => {
    window.Audio = class extends Audio {
      constructor(src?: string) {
        super(src)
        this.addEventListener('playing', () => {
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

  // Nobody waits long for a clip, and a busy machine takes long to make one; from here on they lie ready.
  const clips = ['/tts/xf1/1/第二题减一千二百零五.mp3', '/tts/bd1/第二题/1.mp3', '/tts/bd1/十二/1.mp3']
  for (const clip of clips)
    expect((await page.request.get(clip)).ok()).toBe(true)

  await page.evaluate(() => window.say('xfyun', '-', '1205'))
  expect(heard).toEqual(clips.slice(0, 1))
  await page.evaluate(() => window.say('baidu', '+', '12'))
  expect(heard).toEqual(clips)

  // A call pauses what is spoken, without a word to the program: it is said again.
  await page.evaluate(() => {
    document.title = '来电'
    return window.say('xfyun', '-', '1205')
  })
  expect(await page.title()).toBe('')
  expect(heard).toEqual([...clips, clips[0]])

  // Pulled-out headphones suspend all other sounds, until somebody touches the page.
  const touch = () => page.mouse.click(5, 5)
  const state = () => page.evaluate(() => Howler.ctx.state)
  await touch()
  await page.waitForFunction(() => (Howler as unknown as { _audioUnlocked: boolean })._audioUnlocked)
  await page.evaluate(() => Howler.ctx.suspend())
  expect(await state()).toBe('suspended')
  await touch()
  await expect.poll(state).toBe('running')

  await page.route('**/tts/**', route => route.abort())
  await page.evaluate(() => window.say('xfyun', '+', '7'))
  expect(heard).toHaveLength(4)
})
