/** What somebody should know who thinks of going to sea. */
import IconAnchor from '~icons/ph/anchor-duotone'
import IconBook from '~icons/ph/book-bookmark-duotone'
import IconCompass from '~icons/ph/compass-duotone'
import IconEngine from '~icons/ph/engine-duotone'
import IconEye from '~icons/ph/eye-duotone'
import IconFire from '~icons/ph/fire-extinguisher-duotone'
import IconGauge from '~icons/ph/gauge-duotone'
import IconHandshake from '~icons/ph/handshake-duotone'
import IconHeart from '~icons/ph/heartbeat-duotone'
import IconHouse from '~icons/ph/house-line-duotone'
import IconPassport from '~icons/ph/identification-badge-duotone'
import IconCard from '~icons/ph/identification-card-duotone'
import IconLifebuoy from '~icons/ph/lifebuoy-duotone'
import IconMoney from '~icons/ph/money-duotone'
import IconMoon from '~icons/ph/moon-stars-duotone'
import IconShield from '~icons/ph/shield-check-duotone'
import IconUsers from '~icons/ph/users-three-duotone'
import IconWarning from '~icons/ph/warning-duotone'
import IconWrench from '~icons/ph/wrench-duotone'
import type { Fold } from './blocks'

/**
 * Constant data in three levels: a fold holds blocks, and a block holds points. The number in
 * front of each heading is part of its text, so adding or moving a fold means renumbering the
 * later ones by hand. Blocks differ in what they carry: most have a title with points, the one on
 * certificates has a text instead of a title, and the last has points alone, which works because
 * `Block` leaves each field optional. `IconHeart` and `IconCard` both occur twice, so an icon
 * can't serve as the key of a point; the titles are distinct within each block.
 */
export const newcomerNotice: Fold[] = [
  {
    title: '1."我"真的适合学海员吗？',
    blocks: [
      {
        title: '先看条件',
        points: [
          { icon: IconCard, title: '年龄', text: '上船任职须年满18周岁。' },
          { icon: IconHeart, title: '身体', text: '要通过船员健康检查，取得健康证明后才能上船。' },
          {
            icon: IconEye,
            title: '视力和辨色力',
            text: '驾驶台值班要认灯认标，要求最严。没有把握，先体检，再交培训费。',
          },
        ],
      },
      {
        title: '再问自己',
        points: [
          { icon: IconHouse, title: '能离家几个月吗？', text: '一份合同通常六到九个月，节日多半在船上过。' },
          { icon: IconMoon, title: '能适应值班吗？', text: '船昼夜航行，夜班、风浪和时差都是日常。' },
          { icon: IconUsers, title: '能和二十来人朝夕相处吗？', text: '同事也是邻居，脾气和自律与手艺一样要紧。' },
        ],
      },
    ],
  },
  {
    title: '2.船员具体做什么？',
    blocks: [
      {
        title: '甲板部：开船、装货、保养船体',
        points: [
          { icon: IconCompass, title: '水手', text: '操舵、瞭望、带缆、抛起锚，除锈油漆。' },
          { icon: IconAnchor, title: '驾驶员', text: '三副、二副、大副到船长：值航行班，管货物、海图和救生消防设备。' },
        ],
      },
      {
        title: '轮机部：让机器一直转',
        points: [
          { icon: IconWrench, title: '机工', text: '机舱巡回检查，加油、清洁、拆装和保养设备。' },
          { icon: IconEngine, title: '轮机员', text: '三管轮、二管轮、大管轮到轮机长：管主机、辅机、锅炉和燃油。' },
          { icon: IconGauge, title: '电子电气员', text: '管配电、自动化、通信导航设备的电气部分。' },
        ],
      },
    ],
  },
  {
    title: '3.新人入门需要考取哪些证书？',
    blocks: [
      {
        text: '从值班水手或值班机工做起，一般要这几样。具体以海事管理机构和用人船公司的要求为准。',
        points: [
          { icon: IconHeart, title: '海船船员健康证明', text: '先办它：体检不合格，后面的都用不上。' },
          {
            icon: IconLifebuoy,
            title: '基本安全培训合格证',
            text: '个人求生、防火与灭火、基本急救、个人安全与社会责任。',
          },
          { icon: IconShield, title: '保安意识和保安职责培训合格证', text: '到国际航行的船上任职时需要。' },
          { icon: IconBook, title: '值班水手或值班机工适任证书', text: '培训、考试合格，并有规定的船上见习后取得。' },
          { icon: IconPassport, title: '海员证', text: '出入境用的身份证件，走国际航线时办理。' },
          { icon: IconFire, title: '特殊船舶培训合格证', text: '去油船、化学品船、液化气船、客船，还要相应的培训。' },
        ],
      },
    ],
  },
  {
    title: '4.特别提醒',
    blocks: [
      {
        points: [
          {
            icon: IconWarning,
            title: '没有“包过”，也没有“免考”',
            text: '证书可在海事管理机构的网站上查验，假证会断送以后的路。',
          },
          {
            icon: IconMoney,
            title: '不交说不清的钱',
            text: '培训费交给有资质的机构，要合同和发票。以“上船押金”“保证金”收钱的，请拒绝。',
          },
          { icon: IconHandshake, title: '先看合同再上船', text: '船名、职务、工资、合同期、遣返和保险都要写清。' },
          { icon: IconCard, title: '证件原件自己保管', text: '办理手续时交出的原件，记下经手人和归还日期。' },
        ],
      },
    ],
  },
]
