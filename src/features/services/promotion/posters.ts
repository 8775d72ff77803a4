/** The words of the posters. */
export interface Poster {
  /**
   * Required here, as are `lead` and `note`, but `certificateOffer` makes the three optional: its
   * second screen has none of them.
   */
  picture: string
  /** Beside the picture */
  lead: string
  note: string
  title: string
  text: string
  /**
   * Name first, text second. Both are strings, so the compiler doesn't notice when a pair is the
   * wrong way round.
   */
  points: readonly (readonly [name: string, text: string])[]
}

/** The monthly offer and how to take part, a screen each. */
export const certificateOffer: (Omit<Poster, 'picture' | 'lead' | 'note'> & Partial<Poster> & { button: string })[] = [
  {
    picture: 'images/certificates',
    lead: '每月1号',
    note: '船员证书在线代办',
    title: '1元办一本证',
    text: '海员证、适任证书、培训合格证、服务簿，任选一本。',
    points: [
      ['每月1号 9:00 开始', '前100名付款的用户，服务费只收1元'],
      ['人在船上也能办', '在线填写办证信息，不用到海事局排队'],
      ['快递到家', '出证后寄到您填写的地址'],
    ],
    button: '分享给船友',
  },
  {
    title: '怎样参加',
    text: '分享给需要换证的船友，下个月1号一起办。',
    points: [
      ['第一步', '在“办证书”里选择要办的证书'],
      ['第二步', '填写办证信息和收件地址，提交并付款'],
      ['第三步', '保持电话畅通，客服核对材料后开始办理'],
      ['说明', '海事局收取的工本费和快递费按实际发生计算，不在1元之内'],
    ],
    button: '立即分享',
  },
]

/** By the key under which their openers ask for them. */
export const trainingClasses: Partial<Record<string, Poster>> = {
  yypgqhb: {
    picture: 'images/training-camp',
    lead: '英语评估强化班',
    note: '青岛、潍坊线下小班',
    title: '考试不过，退还学费',
    text: '一对一老师陪练，从听不懂到敢开口。',
    points: [
      ['先测评，再定计划', '入学当天用智能测评找出弱项，按职务和航区安排20～30天的课程'],
      ['每天开口两小时', '听力、口语问答、阅读分段训练，老师当场纠正发音'],
      ['考前三次模拟', '按评估的流程和时间走一遍，熟悉机房和录音'],
      ['不过包退', '以海事局公布的成绩为准，未通过的科目退还该科学费'],
    ],
  },
  llqh: {
    picture: 'images/training-camp',
    lead: '理论强化班（大证）',
    note: '青岛、潍坊线下小班',
    title: '练最精的题，过最难的科',
    text: '每科800-1200题，套卷10-20套，小班督学。',
    points: [
      ['按科目开班', '航海学、船舶管理、避碰与信号、主推进动力装置等，随报随学'],
      ['错题当天清', '老师每天批改套卷，错题当晚讲完'],
      ['到点学，有人管', '统一作息，手机集中保管，晚自习有老师答疑'],
      ['不过包退', '以海事局公布的成绩为准，未通过的科目退还该科学费'],
    ],
  },
}

/**
 * Stands outside `trainingClasses`, so asking that table for `mvcy` gives `undefined`. As a full
 * `Poster` it can't leave out picture, lead or note. Three of its names, 简历生成, 资历维护 and 船企严选, also
 * stand under `features` of the `mvcy` offer, so a renamed one has to change in both.
 */
export const crewPlatform: Poster = {
  picture: 'morvane-pingtai/mvcyxcx',
  lead: 'Morvane船员',
  note: '微信小程序，免费使用',
  title: '证书不过期，找船有人帮',
  text: '海事备案企业超700家，求职不收船员一分钱。',
  points: [
    ['证书预警', '证书到期前6个月起提醒换证'],
    ['简历生成', '填一次资历，一键生成Excel简历'],
    ['资历维护', '上下船记录随手记，换证时直接用'],
    ['船企严选', '只收录有资质的船东、船管和外派机构'],
  ],
}
