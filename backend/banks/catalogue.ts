/** The banks on offer, by rank: fourteen seagoing ranks, then four of inland waters. The app tells them apart by place. */

export interface Bank {
  id: number
  /** What stands in full-width brackets is no part of the subject */
  name: string
  subName: string
  about: string
  /**
   * The bank ids it consists of, one or two, its own among them; and the text files of each. A file can be narrowed to
   * some of its chapters: `english:3,6`.
   */
  parts: Record<number, string[]>
  /** Its examination asks for no fixed number of questions from each chapter */
  drawnAsAWhole?: true
}

type Subject = [name: string, about: string, files: string[]]

const bank = (id: number, [name, about, files]: Subject, subName = ''): Bank => ({
  id,
  name,
  subName,
  about,
  parts: { [id]: files },
})

const LAW = '国际公约、安全管理与防污染'
const handling: Subject = [
  '船舶操纵与避碰（2024版）',
  '操船与避碰规则，会遇局面和号灯号型配图',
  ['handling', 'colregs'],
]
const management: Subject = ['船舶管理', LAW, ['management-a', 'management-b:1,2']]
const cargo: Subject = ['船舶结构与货运', '稳性与吃水计算、积载系固、危险货物与散货', ['management-b:3,4,5,6']]
const english: Subject = ['航海英语', '单词和整题可译；安装英语词库资源包后，离线也能用', ['english']]
const engine: Subject = ['主推进动力装置（2024版）', '柴油机的原理、部件、系统与运行管理', ['engine']]
const auxiliary: Subject = ['船舶辅机', '泵、锅炉、制冷、分油机、造水机与甲板机械', ['auxiliary']]
const engineManagement: Subject = ['船舶管理（轮机、电气）', LAW, ['management-a:1,2,4,5', 'management-b:1,2']]
const inlandHandling: Subject = ['船舶操纵', '操纵性能、风流与浅水影响、港内操纵', ['handling:1,2,3,4']]

const UNLIMITED = '无限航区 500总吨及以上'
const COASTAL = '沿海航区 500总吨及以上'
const POWERFUL = '主推进动力装置3000千瓦及以上'

export const ranks: { name: string; banks: Bank[] }[] = [
  {
    name: '船长',
    banks: [
      bank(11, handling, UNLIMITED),
      {
        id: 13,
        name: '船舶管理（2024版）',
        subName: UNLIMITED,
        about: LAW,
        parts: { 12: ['management-b'], 13: ['management-a'] },
      },
      bank(14, english, UNLIMITED),
    ],
  },
  {
    name: '大副',
    banks: [
      bank(21, handling, UNLIMITED),
      {
        id: 22,
        name: '船舶管理（2024版）',
        subName: UNLIMITED,
        about: LAW,
        parts: { 22: ['management-a'], 23: ['management-b'] },
      },
      bank(24, english, UNLIMITED),
    ],
  },
  {
    name: '三副',
    banks: [
      bank(31, handling, UNLIMITED),
      bank(32, management, UNLIMITED),
      bank(33, cargo, UNLIMITED),
      bank(34, english, UNLIMITED),
    ],
  },
  { name: '沿海船长', banks: [bank(41, handling, COASTAL), bank(42, management, COASTAL)] },
  { name: '沿海大副', banks: [bank(51, handling, COASTAL), bank(52, management, COASTAL), bank(53, cargo, COASTAL)] },
  { name: '沿海三副', banks: [bank(61, handling, COASTAL), bank(62, management, COASTAL), bank(63, cargo, COASTAL)] },
  { name: '轮机长', banks: [bank(71, engine, POWERFUL), bank(72, engineManagement, POWERFUL)] },
  {
    name: '大管轮',
    banks: [bank(81, engine, POWERFUL), bank(82, auxiliary, POWERFUL), bank(83, engineManagement, POWERFUL)],
  },
  {
    name: '三管轮',
    banks: [bank(91, engine, POWERFUL), bank(92, auxiliary, POWERFUL), bank(93, engineManagement, POWERFUL)],
  },
  { name: '电子电气员', banks: [bank(101, engineManagement)] },
  {
    name: 'GMDSS操作员',
    banks: [bank(111, ['GMDSS-英语阅读', '船舶安全、搜救与标准通信用语；单词和整题可译', ['english:3,6']])],
  },
  {
    name: '高级值班水手',
    banks: [bank(121, ['高级值班水手业务', '锚泊、系泊、靠离泊与驾驶台值班', ['handling:2,4', 'colregs:3,4,5']])],
  },
  {
    name: '值班水手',
    banks: [
      {
        ...bank(131, ['值班水手业务', '舵、锚、缆与拖轮，号灯号型和声号', ['handling:2', 'colregs:3,4']]),
        drawnAsAWhole: true,
      },
    ],
  },
  {
    name: '值班机工',
    banks: [bank(141, ['值班机工业务', '泵、锅炉、分油机等辅机，柴油机的润滑与冷却', ['auxiliary', 'engine:4']])],
  },

  { name: '内河船长', banks: [bank(151, inlandHandling)] },
  { name: '内河驾驶员', banks: [bank(161, inlandHandling)] },
  {
    name: '内河轮机长',
    banks: [bank(171, ['船舶动力装置', '柴油机、船用泵、液压机械与空压机', ['engine', 'auxiliary:1,6,7']])],
  },
  { name: '内河轮机员', banks: [bank(181, ['船舶柴油机', '柴油机的原理、部件、系统与运行管理', ['engine']])] },
]
