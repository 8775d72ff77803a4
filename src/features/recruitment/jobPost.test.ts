/*
 * Follows a salary and a post's status through the form: stored post or sheet choice to form
 * values, then to what newPost or changedPost sends. The values are merged by spreading, so a
 * field that a later part leaves out keeps its earlier value.
 */
import { expect, test } from 'vitest'
import { changedPost, chosenSalary, emptyPost, newPost, postValues } from './jobPost'
import type { FleetRecord, JobRecord } from './types'

const ship: FleetRecord = {
  id: 3,
  name: '东方晨星',
  shipType: '集装箱船',
  shipRoute: '环球航线',
  tonnage: 54600,
  mali: 41200,
  buildDate: '2018',
}
const post: JobRecord = {
  ...ship,
  id: 8,
  fleetId: 3,
  fleetName: '东方晨星',
  job: '二副',
  shipLevel: '甲类',
  salaryType: 2,
  salaryStart: 17000,
  salaryEnd: 19000,
  salaryUnit: '￥',
  status: 0,
}

test('a closed post stays closed, and as it was, when nothing is changed', () => {
  // postValues gives no fleetId; the 3 comes from the post itself. The width is 19000 - 17000 =
  // 2000.
  const sent = changedPost({ ...emptyPost, ...postValues(post) }, post)
  expect(sent).toMatchObject({ status: 0, fleetId: 3, job: '二副', salaryType: 2, salaryStart: 17000, salary: 2000 })
})

test('a salary that has become negotiable takes its range along only with a new post', () => {
  const range = chosenSalary({ salaryType: 1, salaryStart: '3400', salaryEnd: '3800' })
  // The second choice returns salaryType alone, so the dollar range survives the spread;
  // changedPost then blanks it.
  const values = { ...emptyPost, ...range, ...chosenSalary({ salaryType: 0 }) }
  expect(newPost(values, ship)).toMatchObject({ salaryType: 0, salaryStart: '3400', salary: 400, salaryUnit: '$' })
  expect(changedPost(values, post)).toMatchObject({ salaryType: 0, salaryStart: '', salary: '', salaryUnit: '' })
})

test('ends that are no numbers are sent as typed', () => {
  const choice = chosenSalary({ salaryType: 2, salaryStart: '8千', salaryEnd: '1万' })
  expect(choice).toMatchObject({ salaryStart: '8千', salary: null })
})
