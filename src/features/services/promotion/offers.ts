/** The partners' two offers, which share a page: its words, its icons, and where its cards lead. */
import type { Component } from 'vue'
import { openMiniProgram } from '@/common/phoneServices'
import { openShipRequest } from '@/features/credit/routes'
import { routes } from '@/features/services/routes'
import { openPage } from '@/platform/pageStack'
import IconBoat from '~icons/ph/boat-duotone'
import IconCertificate from '~icons/ph/certificate-duotone'
import IconPartner from '~icons/ph/chats-duotone'
import IconClock from '~icons/ph/clock-counter-clockwise-duotone'
import IconResume from '~icons/ph/identification-card-duotone'
import IconRuler from '~icons/ph/ruler-duotone'
import IconShield from '~icons/ph/shield-check-duotone'
import IconClass from '~icons/ph/student-duotone'

interface Card {
  title: string
  text: string
  tags: string[]
}

export interface Offer {
  title: string
  lead: string
  note: string
  /**
   * A path without host or file ending; the posters name the same two pictures by the same
   * strings.
   */
  picture: string
  features: { text: string; icon: Component }[]
  /**
   * Either `true` or absent, so an offer without rules leaves it out instead of setting it to
   * `false`.
   */
  hasRules?: true
  /** Where the first and the second card lead */
  open: [first: () => unknown, second: () => unknown]
}

/**
 * Gives back a function, because `offers` is built while the module loads and no page may open
 * then. `openClass('llqh')` later opens the page with `types: 'llqh'`, a key of `trainingClasses`
 * in the posters.
 */
const openClass = (types: string) => () => openPage(routes.trainingOffer, { types })

/**
 * A key that isn't here gives `undefined`, which `Partial` makes callers handle; `cardsOf` has
 * cards for it all the same.
 */
export const offers: Partial<Record<string, Offer>> = {
  qhxly: {
    title: '强化训练营',
    lead: '英语评估+理论强化',
    note: '随报随学，20～30天/每科，考试不过包退费。',
    picture: 'images/training-camp',
    features: [
      { text: '不过包退', icon: IconShield },
      { text: '量身定制', icon: IconRuler },
      { text: '一对一陪练', icon: IconPartner },
      { text: '小班督学', icon: IconClass },
    ],
    hasRules: true,
    open: [openClass('yypgqhb'), openClass('llqh')],
  },
  mvcy: {
    title: 'Morvane船员',
    lead: '“Morvane船员”小程序',
    note: '证书管理及预警提示，一键生成Excel简历模板等',
    picture: 'morvane-pingtai/mvcyxcx',
    features: [
      { text: '证书管理', icon: IconCertificate },
      { text: '简历生成', icon: IconResume },
      { text: '资历维护', icon: IconClock },
      { text: '船企严选', icon: IconBoat },
    ],
    open: [openMiniProgram, openShipRequest],
  },
}

/**
 * The order counts: the first two cards belong to the two functions in `open` of `qhxly`, English
 * first and theory second. The third has no function there.
 */
const trainingCards: Card[] = [
  {
    title: '英语评估强化',
    text: '线下（青岛、潍坊均可报名）',
    tags: ['一对一老师陪练', '智能测评', '告别哑巴式英语'],
  },
  {
    title: '理论强化(大证)',
    text: '线下（青岛、潍坊均可报名）',
    tags: ['套卷10-20套', '800-1200题/科', '练最精的题'],
  },
  {
    title: '船员学习交流群',
    text: '添加客服微信、加入对应学习交流群',
    tags: ['学习交流讨论', '考试动态', '福利发布'],
  },
]
/**
 * Goes with `open` of `mvcy`: `openMiniProgram` for the first card, `openShipRequest` for the
 * second.
 */
const crewCards: Card[] = [
  {
    title: '求职找船用“Morvane船员”',
    text: '点击跳转Morvane船员微信小程序',
    tags: ['简历发布', '证书到期预警', '一键生成Excel简历'],
  },
  {
    title: '帮我找船',
    text: '完善简历及备注综合服务平台账户及密码',
    tags: ['免费就业指导', '推荐靠谱船企及岗位', '简历发布'],
  },
  {
    title: '船员就业交流群',
    text: '添加客服微信、加入对应职务就业交流群',
    tags: ['防骗避坑', '就业指导', '免费帮您找船'],
  },
]
/** The page also stands without an offer, with the cards of the training camp. */
export const cardsOf = (types: string) => (types === 'mvcy' ? crewCards : trainingCards)

/**
 * The titles carry their own numbers, so a section put in between means renumbering those after
 * it. The refund terms are also promised in the points of `trainingClasses`, and have to change
 * together.
 */
export const rules = [
  {
    title: '一、强化班',
    points: [
      '线上在APP的班级里上课，线下在青岛、潍坊的培训点上课，每科20～30天。',
      '开设理论强化班和英语评估强化班，按报考的职务和航区分班。',
      '入学先测评，再定课程计划；一对一陪练，小班督学。',
    ],
  },
  {
    title: '二、报名流程',
    points: [
      '向客服咨询班次，确认后报名并付款。',
      '提供姓名、身份证号和准考信息，仅用于查询成绩和退费。',
      '等待分配老师，老师会在开课前与您联系。',
    ],
  },
  {
    title: '三、退费规则',
    points: [
      '是否通过以海事局公布的成绩为准。',
      '未通过的科目，退还该科学费。',
      '成绩公布后1～3个工作日内，客服会联系您办理退费。',
    ],
  },
]
