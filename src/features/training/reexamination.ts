/** What the page on re-examinations tells. */
import IconTime from '~icons/ph/clock-countdown-duotone'
import IconHeadset from '~icons/ph/headset-duotone'
import IconMegaphone from '~icons/ph/megaphone-duotone'

const covered = '理论+实操补考'
/**
 * Each level gets the same text, so one that covers something else needs its own value here.
 */
export const levels = ['支持级', '操作级', '管理级', 'G证'].map((level) => ({ level, covered }))

export const situations = ['部分科目没有通过', '错过了报名时间', '人在船上，无法自己报名', '不清楚哪里可以补考']

/**
 * `icon` holds the imported component itself, not its name, so it can be rendered without a
 * lookup.
 */
export const reasons = [
  { title: '信息及时', text: '专业团队了解最新报名信息', icon: IconMegaphone },
  { title: '省时高效', text: '只需安心备考，其他的一切都无需担心', icon: IconTime },
  { title: '售后无忧', text: '客服团队将为您提供全程的贴心服务', icon: IconHeadset },
]

/**
 * Each entry of `points` is a statement of its own under the title.
 */
export const questions = [
  {
    title: '报名须知',
    points: [
      '理论全国海事局均可报名',
      '实操只能在初考海事局报考和上海海事局报考',
      '航海类毕业生在校期间未申请适任考试的，毕业5年内，可凭毕业证书向任何具有相应考试权限的海事管理机构申请初次适任考试。',
    ],
  },
  {
    title: '退款规则',
    points: [
      '若因平台原因导致补考未成功报名，补考报名费加报名服务费全额退还。',
      '若补考代报名服务已完成，因自身原因退款，考试费请自行联系考试中心协商处理，补考报名服务费不予退还。',
    ],
  },
]
