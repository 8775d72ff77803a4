import { expect, type Page, test } from '@playwright/test'
import { newNumber, signIn, startApp, top } from './app'

const press = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name }).first().click()

/** Somebody else's phone, of which only the calls matter. */
async function student(page: Page) {
  const send = async (path: string, data: object, token = '') => {
    const headers = { Authorization: `Bearer ${token}` }
    return (await page.request.post(path, { data, headers })).json()
  }
  const { token } = await send('/revarad-api/loginSms', { username: newNumber(), code: '123456' })
  const call = (path: string, data: object) => send(`/services/api/${path}/`, data, token)
  await call('update_user_info', { is_profile: true, data: { name: '罗成', student_no: '7' } })
  return call
}

test('a new teacher opens a class, admits a student, sets a paper by section and sees the result', async ({ page }) => {
  await signIn(page)
  await startApp(page, '/pages/classes/index')
  await press(page, '立即认证')
  await press(page, '确认提交')
  await expect(page.getByText('教师姓名未填')).toBeVisible()
  await top(page).getByPlaceholder('请输入教师姓名').fill('何静')
  await top(page).getByPlaceholder('请输入联系方式').fill('15300000000')
  await press(page, '请选择学校名称')
  await press(page, '长江口海事培训中心')
  await press(page, '请选择任职科目')
  await press(page, '航海英语')
  await top(page).getByPlaceholder('请输入您的身份证号').fill('310101198003071234')
  await press(page, '确认提交')

  await press(page, '管理班级')
  await press(page, '创建班级')
  await top(page).getByPlaceholder('请输入班级/组织名称（20字以内）').fill('三副 & 值班水手')
  await top(page).getByPlaceholder('请输入班级所教科目（20字以内）').fill('避碰规则')
  await press(page, '不需要审核')
  await top(page).getByRole('button', { name: '需要审核', exact: true }).click()
  await press(page, '确认创建')
  const code = await top(page)
    .getByText(/班级口令：\d+/)
    .textContent()

  const call = await student(page)
  expect(await call('teachers/create_student', { data: { classes_no: code?.slice(-6) } })).toMatchObject({ code: 0 })
  await press(page, '入班申请')
  await top(page).getByRole('checkbox', { name: '罗成' }).click()
  await press(page, '同意')
  await expect(top(page).getByText('暂无内容')).toBeVisible()

  await startApp(page, '/pages/classes/zjFrist')
  await press(page, '请选择文件夹')
  await press(page, '课堂题库')
  await press(page, /^自建/)
  await press(page, '下一步')
  await expect(top(page).getByText('三副 & 值班水手')).toBeVisible()
  await press(page, '下一步')
  await top(page).getByRole('radio', { name: '章节组卷' }).click()
  await press(page, '点击选择章节')
  await press(page, /^第二章/)
  await top(page).getByText('点击选择节').click()
  await press(page, /^第二节/)
  await press(page, '确定')
  await top(page).getByLabel(/题数$/).fill('4')
  await top(page)
    .getByLabel(/每题分值$/)
    .fill('25')
  // at once: the questions have yet to be drawn
  await press(page, '下一步')
  await expect(top(page).getByText('题目数量：')).toContainText('4')
  await press(page, '完成')
  await expect(top(page).getByText('章节组卷')).toBeVisible()

  const { data } = await call('teachers/get_student_paper_list', { status: 0 })
  const { id } = (await call('create_teacher_test', { paper_id: data.results[0].id })).data
  await call('submit_answer', { user_exam_id: id, consum_time: 65 })
  await press(page, /模拟试卷$/)
  await expect(top(page).getByRole('button', { name: /罗成\(7\)/ })).toContainText('0分')
})
