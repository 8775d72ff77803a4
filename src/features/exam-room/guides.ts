/** What a candidate should know about the official examination. */
import type { Component } from 'vue'
import type { RichText } from '@/platform/modal'
import IconChat from '~icons/ph/chat-circle-dots-duotone'
import IconTap from '~icons/ph/cursor-click-duotone'
import IconGlobe from '~icons/ph/globe-duotone'
import IconCard from '~icons/ph/identification-card-duotone'
import IconSearch from '~icons/ph/magnifying-glass-duotone'

/**
 * A step may have a name, a text or both, so whatever shows it must do without either. The numbers
 * are part of the strings: a step put in between means renumbering those after it by hand.
 */
interface GuideSection {
  title: string
  /** `screen` stands for the screen on which the words that matter are found */
  steps: { name?: string; text?: RichText; screen?: Component }[]
}

/**
 * The sections follow the day: before, during and after the exam. Only the steps of the first have
 * a text under their name, and none has a screen.
 */
export const examDay: GuideSection[] = [
  {
    title: '考试前准备',
    steps: [
      {
        name: '1.完成备考复习流程',
        text: '先练习第二版公开题库，模拟考试稳定在90分以上后，再练习冲刺题库，达到85分及以上再去考试。',
      },
      { name: '2.携带身份证及准考证', text: '请携带有效身份证件，候考和入场考试时都需要刷身份证。' },
      { name: '3.提前到达考场', text: '请提前30分钟到达考场，开考15分钟后禁止入场。' },
      { name: '4.做好考前准备', text: '认真听取考官宣读的注意事项，不要携带违禁电子产品。' },
    ],
  },
  {
    title: '参加考试时',
    steps: [
      { name: '1.按照分配的座位号就座' },
      { name: '2.核对考生信息，确认无误后开始考试' },
      { name: '3.注意屏幕上的考试剩余时间' },
      { name: '4.遇到任何问题，请举手示意监考人员' },
    ],
  },
  {
    title: '考试完成后',
    steps: [
      { name: '1.连续三次确认交卷后，系统自动显示成绩' },
      { name: '2.尽快离开考场，保持安静' },
      { name: '3.带好身份证及随身物品' },
    ],
  },
]

/**
 * Two separate ways to the same result, each counted from 1. These steps have no name; their text
 * is a list of parts, in which `strong` marks the words to look for on the screen, and every step
 * has its icon.
 */
export const findingResults: GuideSection[] = [
  {
    title: '官方公众号查询',
    steps: [
      { text: ['1.在微信搜索海事局官方公众号', { strong: '幸福船员' }, '，并关注'], screen: IconSearch },
      { text: ['2.进入公众号，点击', { strong: '微消息' }, '，进入考试信息'], screen: IconChat },
      { text: ['3.选择', { strong: '考试成绩' }, '，输入', { strong: '身份证号' }, '，点击查询'], screen: IconCard },
    ],
  },
  {
    title: '网页查询',
    steps: [
      { text: ['1.用浏览器打开海事局官网', { strong: 'www.msa.gov.cn' }], screen: IconGlobe },
      { text: ['2.点击', { strong: '在线查询' }, '栏目中的', { strong: '船员考试成绩' }], screen: IconTap },
      {
        text: ['3.输入', { strong: '身份证号或准考证号码' }, '和', { strong: '验证码' }, '，点击查询'],
        screen: IconCard,
      },
    ],
  },
]
