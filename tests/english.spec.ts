import { expect, goBack, kill, type Page, signIn, startApp, test, top } from './app'

const slide = (page: Page) => top(page).locator('.slide:not([inert])')
const grid = (page: Page) => page.locator('.jump-question')

async function jump(page: Page, number: number) {
  await top(page).locator('.counter').click()
  await grid(page)
    .getByRole('button', { name: new RegExp(`^第${number}题`) })
    .click()
  await expect(top(page).locator('.counter')).toContainText(`${number}/`)
}

async function speak(page: Page) {
  await page.waitForTimeout(2500)
  await top(page).getByRole('button', { name: '停止录音' }).click()
}

/** Has the microphone hear so many seconds to the sample: a busy machine begins late, and misses some. */
const hear = (page: Page, seconds: number) =>
  page.addInitScript((length) => {
    AudioContext.prototype.createMediaStreamSource = function () {
      const buffer = this.createBuffer(1, length * this.sampleRate, this.sampleRate)
      buffer.copyToChannel(
        Float32Array.from({ length: buffer.length }, (_, at) => Math.sin(at / 8)),
        0,
      )
      const source = new AudioBufferSourceNode(this, { buffer })
      source.onended = () => Object.assign(window, { allHeard: true })
      source.start()
      return source as AudioNode as MediaStreamAudioSourceNode
    }
  }, seconds)

/** Whether the microphone has been left on */
const isHeard = (page: Page) =>
  page.evaluate(() =>
    (window as { tracks?: MediaStreamTrack[] }).tracks?.some(({ readyState }) => readyState === 'live'),
  )

test('a chapter goes on where it was left, with its letters and with what was said; leaving turns the microphone off', async ({
  page,
}) => {
  await page.addInitScript(() => {
    const { mediaDevices } = navigator
    const tracks: MediaStreamTrack[] = []
    Object.assign(window, { tracks })
    const ask = mediaDevices?.getUserMedia.bind(mediaDevices)
    if (ask)
      mediaDevices.getUserMedia = async (wanted) => {
        const stream = await ask(wanted)
        tracks.push(...stream.getTracks())
        return stream
      }
  })
  await signIn(page)
  await startApp(page, '/pages/exercise/english-select/english-select?id=602051&name=值班水手')
  const chapter = top(page).getByRole('button', { name: '会话练习' })
  await chapter.click()
  await jump(page, 26)
  await slide(page).locator('.option').first().click()
  await jump(page, 4)
  await top(page).getByRole('button', { name: '录音', exact: true }).click()
  await speak(page)
  await expect(top(page).getByRole('button', { name: '评分详情' })).toBeVisible()
  await top(page).getByRole('button', { name: '下一题', exact: true }).click()
  await top(page).getByRole('button', { name: '录音', exact: true }).click()
  await expect(top(page).getByRole('button', { name: '停止录音' })).toBeVisible()
  expect(await isHeard(page)).toBe(true)
  await goBack(page)
  expect(await isHeard(page)).toBe(false)

  await expect(chapter).toContainText('已练习2道')
  await chapter.click()
  await expect(top(page).locator('.counter')).toContainText('5/27')
  await top(page).locator('.counter').click()
  await expect(grid(page).getByRole('button', { name: /^第(4题，答对|26题，答错)/ })).toHaveCount(2)
})

test('a timed test keeps every answer over a dead connection and a killed app', async ({ page }) => {
  await hear(page, 2.5)
  await signIn(page)
  const address = '/pages/exercise/english-test/english-test?contentId=602051&duration=1800&name=值班水手'
  await startApp(page, address)
  await slide(page).locator('.option').first().click()
  await jump(page, 20)
  await top(page).getByRole('button', { name: '点击说英文' }).click()
  await page.waitForFunction(() => 'allHeard' in window)
  await top(page).getByRole('button', { name: '停止录音' }).click()
  await top(page).getByRole('button', { name: '发送', exact: true }).click()
  await expect(slide(page).getByText(/^立即播放 2"/)).toBeVisible()

  await page.route('**/services/**', (route) => route.abort())
  await jump(page, 2)
  await slide(page).locator('.option').nth(1).click()
  await top(page).getByRole('button', { name: '交卷', exact: true }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(page.getByText('还有答案未保存，请检查网络后重新交卷')).toBeVisible()
  await kill(page)

  const again = await page.context().newPage()
  await startApp(again, address)
  await top(again).getByRole('button', { name: '继续考试' }).click()
  await expect(slide(again).locator('.option').nth(1)).toHaveAttribute('aria-pressed', 'true')
  await top(again).getByRole('button', { name: '交卷', exact: true }).click()
  await expect(again.getByText('还有24道未做，确认交卷？')).toBeVisible()
  await again.getByRole('button', { name: '确定', exact: true }).click()
  await expect(top(again).getByText('考试总评分')).toBeVisible()
})
