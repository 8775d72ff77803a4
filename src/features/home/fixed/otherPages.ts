/** The fixed pages that no button of the app leads to. */

import IconShip from '~icons/ph/boat-duotone'
import IconBooks from '~icons/ph/books-duotone'
import IconCalendar from '~icons/ph/calendar-check-duotone'
import IconCertificate from '~icons/ph/certificate-duotone'
import IconSchool from '~icons/ph/chalkboard-teacher-duotone'
import IconChat from '~icons/ph/chat-circle-text-duotone'
import IconExam from '~icons/ph/exam-duotone'
import IconMoney from '~icons/ph/money-duotone'
import IconUsers from '~icons/ph/users-three-duotone'
import type { Block } from './blocks'

/**
 * Three lists of cards in the same `Block` shape, without folds, each a constant that a page can
 * render as it stands. They use different parts of the shape: these cards have points with icons,
 * the sample paper has texts alone, and the sample question has points with nothing but a title.
 */
export const signUpBenefits: Block[] = [
  {
    title: '为什么在这里报名',
    points: [
      { icon: IconMoney, title: '无差价', text: '价格与到学校报名相同。' },
      { icon: IconSchool, title: '直接到学校', text: '报名信息交给开班的学校，不经中间人。' },
      { icon: IconCalendar, title: '班期看得见', text: '开班日期和剩余名额随时可查。' },
      { icon: IconChat, title: '有人可问', text: '报名前后的问题，都可以找在线客服。' },
    ],
  },
  {
    title: '报名之后还有',
    points: [
      { icon: IconBooks, title: '题库', text: '下载后离线也能练。' },
      { icon: IconExam, title: '模拟考试', text: '按正式考试的题量、时间和分数。' },
      { icon: IconCertificate, title: '证书代办', text: '培训合格后，办证可以交给我们。' },
      { icon: IconUsers, title: '班级', text: '老师布置作业，同学一起复习。' },
      { icon: IconShip, title: '求职', text: '拿到证书，就在这里找船。' },
    ],
  },
]

/**
 * The second card names the page "真题密卷" by the text of its entry on the home tab, so the two must
 * be renamed together.
 */
export const samplePaper: Block[] = [
  { title: '示例密卷', text: '100题 · 100分钟 · 80分及格' },
  { title: '考试说明', text: '这是一份示例。题库里的密卷在“真题密卷”页。' },
]

/**
 * The letters are part of the option texts, and the answer is tied to them only by the "A" in the
 * second card. Whoever reorders the options has to change that letter too.
 */
export const sampleQuestion: Block[] = [
  {
    title: '在航的机动船，桅灯应是什么颜色？',
    points: [{ title: 'A. 白色' }, { title: 'B. 红色' }, { title: 'C. 绿色' }, { title: 'D. 黄色' }],
  },
  { title: '参考答案：A', text: '桅灯是安置在船的首尾中心线上方的白灯。' },
]
