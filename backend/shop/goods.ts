/** What the bookshop sells. */

export interface Good {
  /**
   * The shop's search looks for its words in here, and the title of an order begins with the name
   * of its first good.
   */
  name: string
  particulars: string
  /** Yuan: what it cost, and what it costs */
  price: string
  /**
   * Orders are charged at this price, not at the one above. It has to be text that Number can
   * read: 135.50 becomes 13550 fen, but a comma between the thousands would make the sum NaN.
   */
  priceVip: string
  /** The shop's category: 2 textbooks, 3 question banks, 4 charts, 6 record books, 10 the rest */
  imgType: number
  /** Also stands among those that the shop recommends */
  isRecommended?: true
  /** On which shelf the older list has it: 1 deck, 2 engine, 3 certificates of proficiency, 4 charts */
  shelf: number
  /**
   * Goes to the app as saleCount, with the details of a single good.
   */
  sold: number
  /** Its cover: two short lines and a colour */
  cover: [string, string, string]
  /** What its long picture says of it */
  about: string[]
}

/**
 * Colours of the covers, and of the dots in the long pictures. The titles on top are white, so a
 * new colour has to be dark enough for them.
 */
const BLUE = '#0b5cad'
const SEA = '#1d7fc4'
const GREEN = '#0a7a4b'
const RED = '#b8352a'

// the first ten are those of the home tab
export const goods: Good[] = [
  {
    name: '船舶操纵与避碰培训教材',
    particulars: '全2册',
    price: '128.00',
    priceVip: '98.00',
    imgType: 2,
    isRecommended: true,
    shelf: 1,
    sold: 2316,
    cover: ['操纵', '避碰', BLUE],
    about: [
      '上册：操纵性能、靠离泊、锚泊、大风浪中操船',
      '下册：避碰规则逐条讲解',
      '每章附思考题和答案',
      '配图180余幅',
    ],
  },
  {
    name: '国际海上避碰规则（中英对照）',
    particulars: '口袋本',
    price: '36.00',
    priceVip: '28.00',
    imgType: 2,
    isRecommended: true,
    shelf: 1,
    sold: 4108,
    cover: ['避碰', '规则', RED],
    about: ['正文41条及4个附录', '左页英文，右页中文', '条文号印在页边，值班时翻得快', '封面防水'],
  },
  {
    name: '船舶管理培训教材（驾驶专业）',
    particulars: '全1册',
    price: '78.00',
    priceVip: '62.00',
    imgType: 2,
    shelf: 1,
    sold: 1275,
    cover: ['船舶', '管理', SEA],
    about: ['船舶安全管理和应急', '港口国监督检查要点', '防污染与船员职责', '附常用表格样例'],
  },
  {
    name: '航海英语阅读与词汇',
    particulars: '附词汇表',
    price: '68.00',
    priceVip: '55.00',
    imgType: 2,
    isRecommended: true,
    shelf: 1,
    sold: 1893,
    cover: ['航海', '英语', GREEN],
    about: ['海图、航路指南、气象报告原文选读', '词汇2600条，按章节排列', '长句拆解', '附阅读理解练习'],
  },
  {
    name: '主推进动力装置培训教材',
    particulars: '全1册',
    price: '88.00',
    priceVip: '72.00',
    imgType: 2,
    isRecommended: true,
    shelf: 2,
    sold: 1540,
    cover: ['主推进', '装置', BLUE],
    about: ['柴油机结构与工作原理', '燃油、滑油、冷却系统', '电控柴油机', '运行管理与应急处理'],
  },
  {
    name: '船舶辅机培训教材',
    particulars: '全1册',
    price: '82.00',
    priceVip: '66.00',
    imgType: 2,
    shelf: 2,
    sold: 1122,
    cover: ['船舶', '辅机', SEA],
    about: ['船用泵、空压机、分油机', '制冷与空调', '液压甲板机械和舵机', '锅炉与海水淡化'],
  },
  {
    name: '标准航海通信用语手册',
    particulars: '附音频',
    price: '45.00',
    priceVip: '36.00',
    imgType: 2,
    shelf: 1,
    sold: 2054,
    cover: ['通信', '用语', GREEN],
    about: ['船岸、船间、船内通信用语', '中英对照', '扫码听标准读音', '附遇险通信流程'],
  },
  {
    name: '号灯号型速查卡',
    particulars: '防水，24张',
    price: '32.00',
    priceVip: '25.00',
    imgType: 3,
    isRecommended: true,
    shelf: 1,
    sold: 3387,
    cover: ['号灯', '号型', RED],
    about: ['正面是灯和型，背面是船舶种类', '24张，一环串起', '塑封，甲板上也能用'],
  },
  {
    name: '航海日志',
    particulars: '100页',
    price: '30.00',
    priceVip: '24.00',
    imgType: 6,
    shelf: 1,
    sold: 962,
    cover: ['航海', '日志', BLUE],
    about: ['每日左右两页', '70克双胶纸，线装', '附填写说明'],
  },
  {
    name: '油类记录簿（第一部分）',
    particulars: '机器处所作业',
    price: '26.00',
    priceVip: '20.00',
    imgType: 6,
    shelf: 2,
    sold: 1436,
    cover: ['油类', '记录簿', GREEN],
    about: ['所有船舶的机器处所作业', '中英文对照项目', '附作业代码表和填写示例'],
  },
  {
    name: '航海学培训教材：天文、地文与仪器',
    particulars: '上中下三册',
    price: '168.00',
    priceVip: '135.50',
    imgType: 2,
    shelf: 1,
    sold: 1764,
    cover: ['航海学', '三册', BLUE],
    about: ['上册：地文航海与航路设计', '中册：天文航海与潮汐', '下册：雷达、电子海图、罗经等仪器', '例题逐步演算'],
  },
  {
    name: '船舶结构与货运培训教材',
    particulars: '全1册',
    price: '86.00',
    priceVip: '69.90',
    imgType: 2,
    shelf: 1,
    sold: 1088,
    cover: ['结构', '货运', SEA],
    about: ['船体结构与载重线', '稳性、强度、吃水差计算', '散货、杂货、集装箱、危险货物', '附计算用表'],
  },
  {
    name: '船舶电气与自动化培训教材',
    particulars: '全1册',
    price: '92.00',
    priceVip: '76.00',
    imgType: 2,
    shelf: 2,
    sold: 873,
    cover: ['电气', '自动化', RED],
    about: ['船舶电站与配电', '电机控制线路', '机舱监测报警与遥控', '常见故障查找步骤'],
  },
  {
    name: '轮机英语阅读与写作',
    particulars: '附词汇表',
    price: '66.00',
    priceVip: '52.80',
    imgType: 2,
    shelf: 2,
    sold: 945,
    cover: ['轮机', '英语', GREEN],
    about: ['说明书和报告原文选读', '轮机日志、修理单的英文写法', '词汇2100条'],
  },
  {
    name: '基本安全培训教材',
    particulars: '全4册',
    price: '96.00',
    priceVip: '78.00',
    imgType: 2,
    shelf: 3,
    sold: 2650,
    cover: ['基本', '安全', RED],
    about: ['个人求生', '防火与灭火', '基本急救', '个人安全与社会责任'],
  },
  {
    name: '精通救生艇筏和救助艇培训教材',
    particulars: '全1册',
    price: '42.00',
    priceVip: '33.60',
    imgType: 2,
    shelf: 3,
    sold: 1317,
    cover: ['救生', '艇筏', RED],
    about: ['降放与回收步骤图', '艇筏属具及用法', '评估项目逐项说明'],
  },
  {
    name: '大副适任考试题库精编：操纵与避碰',
    particulars: '3200题',
    price: '75.00',
    priceVip: '59.90',
    imgType: 3,
    isRecommended: true,
    shelf: 1,
    sold: 2981,
    cover: ['操纵', '题库', BLUE],
    about: ['按章节编排，与教材对应', '每题附答案，难题附解析', '易错题有标记', '书末3套模拟卷'],
  },
  {
    name: '二/三副适任考试题库精编：航海学',
    particulars: '3600题',
    price: '79.00',
    priceVip: '63.20',
    imgType: 3,
    shelf: 1,
    sold: 2440,
    cover: ['航海学', '题库', SEA],
    about: ['计算题给出每一步', '海图题附海图局部', '每题附答案', '书末3套模拟卷'],
  },
  {
    name: '二/三管轮适任考试题库精编：动力装置',
    particulars: '2900题',
    price: '75.00',
    priceVip: '59.90',
    imgType: 3,
    shelf: 2,
    sold: 1806,
    cover: ['动力', '题库', GREEN],
    about: ['按系统编排', '结构图随题印出', '每题附答案，难题附解析'],
  },
  {
    name: '航海英语听力与会话题库',
    particulars: '附音频',
    price: '58.00',
    priceVip: '46.40',
    imgType: 3,
    shelf: 1,
    sold: 1675,
    cover: ['听力', '会话', GREEN],
    about: ['单句、对话、短文三类', '口述题和问答题附参考答案', '扫码听录音，可调语速'],
  },
  {
    name: '值班水手考试题库',
    particulars: '1400题',
    price: '39.00',
    priceVip: '31.20',
    imgType: 3,
    shelf: 1,
    sold: 2213,
    cover: ['水手', '题库', RED],
    about: ['水手业务、值班、英语口令', '大字排印', '每题附答案'],
  },
  {
    name: '值班机工考试题库',
    particulars: '1300题',
    price: '39.00',
    priceVip: '31.20',
    imgType: 3,
    shelf: 2,
    sold: 1598,
    cover: ['机工', '题库', BLUE],
    about: ['动力设备、值班、英语口令', '大字排印', '每题附答案'],
  },
  {
    name: '海图作业练习图（3张一套）',
    particulars: '全开，可反复擦写',
    price: '48.00',
    priceVip: '38.50',
    imgType: 4,
    isRecommended: true,
    shelf: 4,
    sold: 1954,
    cover: ['海图', '作业', SEA],
    about: ['按考试用图的比例尺绘制', '厚纸覆膜，铅笔可擦', '附20道作业题和答案', '仅供练习，不得用于航行'],
  },
  {
    name: '海图图式与缩写手册',
    particulars: '彩色',
    price: '40.00',
    priceVip: '32.00',
    imgType: 4,
    shelf: 4,
    sold: 1320,
    cover: ['海图', '图式', GREEN],
    about: ['图式按类别编号', '纸质海图与电子海图符号对照', '英文缩写索引'],
  },
  {
    name: '潮汐表使用练习册',
    particulars: '60题',
    price: '28.00',
    priceVip: '22.40',
    imgType: 4,
    shelf: 4,
    sold: 788,
    cover: ['潮汐', '练习', BLUE],
    about: ['主港、附港、任意时潮高', '附练习用表', '每题附完整算式'],
  },
  {
    name: '航线设计工作页',
    particulars: '50张',
    price: '22.00',
    priceVip: '17.60',
    imgType: 4,
    shelf: 4,
    sold: 615,
    cover: ['航线', '设计', SEA],
    about: ['从泊位到泊位的计划表', '转向点、富余水深、报告点各有一栏', '附填写示例'],
  },
  {
    name: '轮机日志',
    particulars: '100页',
    price: '30.00',
    priceVip: '24.00',
    imgType: 6,
    shelf: 2,
    sold: 904,
    cover: ['轮机', '日志', SEA],
    about: ['每日左右两页', '70克双胶纸，线装', '附填写说明'],
  },
  {
    name: '垃圾记录簿',
    particulars: '第一、二部分',
    price: '24.00',
    priceVip: '18.50',
    imgType: 6,
    shelf: 1,
    sold: 1167,
    cover: ['垃圾', '记录簿', GREEN],
    about: ['中英文对照项目', '附垃圾分类表和排放要求', '附填写示例'],
  },
  {
    name: '压载水记录簿',
    particulars: '80页',
    price: '25.00',
    priceVip: '19.80',
    imgType: 6,
    shelf: 1,
    sold: 702,
    cover: ['压载水', '记录簿', BLUE],
    about: ['中英文对照项目', '附作业代码表', '附填写示例'],
  },
  {
    name: '船员见习记录簿',
    particulars: '驾驶专业',
    price: '35.00',
    priceVip: '28.00',
    imgType: 6,
    shelf: 1,
    sold: 1389,
    cover: ['见习', '记录簿', RED],
    about: ['见习项目逐项签认', '每月小结页', '附填写要求'],
  },
  {
    name: '航海三角板和平行尺套装',
    particulars: '3件，附收纳袋',
    price: '65.00',
    priceVip: '49.90',
    imgType: 10,
    isRecommended: true,
    shelf: 4,
    sold: 1743,
    cover: ['作图', '工具', SEA],
    about: ['三角板一副，带量角刻度', '平行尺45厘米', '刻度蚀刻，不易磨掉'],
  },
  {
    name: '绳结练习绳',
    particulars: '2根，附图册',
    price: '29.00',
    priceVip: '19.90',
    imgType: 10,
    shelf: 3,
    sold: 860,
    cover: ['绳结', '练习', RED],
    about: ['红白两色各1.5米', '图册收30种常用绳结', '水手评估项目有标记'],
  },
  {
    name: '证书收纳册',
    particulars: 'A4，40页',
    price: '38.00',
    priceVip: '29.90',
    imgType: 10,
    shelf: 3,
    sold: 2127,
    cover: ['证书', '收纳册', BLUE],
    about: ['适任证、服务簿、护照各有专袋', '拉链封口，防水面料', '到期日登记页'],
  },
]

/**
 * The ground of every cover, over the whole 96 by 96 field. It has to come first in the drawing,
 * since SVG paints later shapes over earlier ones.
 */
const paper = '<path fill="#eaf4fd" d="M0 0h96v96H0z"/>'
/**
 * The pages come first, set off to the right and downwards, so that the cover hides all but 4
 * units of them at the right and 3 at the bottom, where they are shaded. The pale strip from 21 to
 * 26 is the spine.
 */
const book = (colour: string) =>
  `<path fill="#fff" d="M25 14h50v70H25z"/><path fill="#c3d3e0" d="M25 81h50v3H25z"/>
<path fill="${colour}" d="M21 12h50v69H21z"/><path fill="#fff" opacity=".25" d="M21 12h5v69h-5z"/>`
/**
 * For charts: a flat sheet with a shadow that shows 3 units below it. The outer parts, 14 to 36
 * and 59 to 82, are a little lighter than the middle, which makes it look folded.
 */
const sheet = (colour: string) =>
  `<path fill="#c3d3e0" d="M14 17h68v62H14z"/><path fill="${colour}" d="M14 14h68v62H14z"/>
<path fill="#fff" opacity=".15" d="M14 14h22v62H14zM59 14h23v62H59z"/>`

/** What lies under the title, by category. */
const marks: Record<number, string> = {
  2: 'M34 67q4-3 7.500 0t7.500 0 7.500 0 7.500 0',
  3: 'm35 66 4 4 7-8m6 0h11m-11 7h11',
  4: 'M48.500 57v17m-8.500-8.500h17m-14-5.500 11 11m0-11-11 11',
  6: 'M34 61h29m-29 6h29m-29 6h18',
  10: 'M48.500 57v16m-5-12h10m-14 5q1 7 9 7t9-7',
}

/**
 * Category 4 is drawn as a sheet and every other one as a book. A new category also needs its mark
 * in the table above: without one, the last path would get the word undefined for its data, and no
 * sign would show under the title.
 */
export function drawCover({ cover: [first, second, colour], imgType }: Good): string {
  // Drawn in units of a 96 by 96 field and shown at three times that size. The title is centred at
  // 48.5, halfway between the spine's edge at 26 and the book's at 71. Its two lines aren't
  // wrapped or escaped, so they have to be short and without ampersands or angle brackets.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="288" height="288">
${paper}${imgType === 4 ? sheet(colour) : book(colour)}
<g fill="#fff" font-family="${fonts}" font-size="12" font-weight="600" text-anchor="middle">
<text x="48.500" y="34">${first}</text><text x="48.500" y="50">${second}</text></g>
<path fill="none" stroke="#fff" stroke-width="2" opacity=".7" d="${marks[imgType]}"/></svg>`
}

/**
 * Stands in an attribute with double quotes, so the names can't have such quotes themselves. The
 * drawing functions read it only when they are called; calling one while this module still loads,
 * above this line, would throw.
 */
const fonts = '-apple-system, PingFang SC, Noto Sans SC, Noto Sans CJK SC, sans-serif'
/**
 * Characters in a row of the long picture. A Chinese character is about as wide as the font size,
 * so 20 of them at size 30 take some 600 units: from 78 to about 678, within the width of 750. A
 * larger font needs a smaller number here.
 */
const LINE = 20

/** The long picture under a goods' facts: what is in it. */
export function drawDetails({ about, cover: [, , colour] }: Good): string {
  // One text can become several rows. Each row remembers whether it is the first of its text,
  // since only that one gets a dot.
  const lines = about.flatMap((text) => {
    // Cuts by count, not at words or punctuation. The first text of the first good has 21
    // characters and gives a row of 20 and a row of 1. The u flag keeps a character outside the
    // basic plane in one piece. An empty text matches nothing, and the null that comes of it is
    // turned into no rows at all.
    const parts = text.match(new RegExp(`.{1,${LINE}}`, 'gu')) ?? []
    return parts.map((part, index) => ({ part, leads: index === 0 }))
  })
  // 150 units lead down to the first baseline, with the heading among them, and each row adds 56.
  // The first good has four texts but five rows, so its picture is 150 + 5 * 56 = 430 high.
  const height = 150 + lines.length * 56
  const rows = lines.map(({ part, leads }, index) => {
    // The baseline of the row. Five rows stand at 150, 206, 262, 318 and 374, which leaves 56
    // units under the last one. The 150 and the 56 have to stay the same as in the height, or rows
    // run out of the picture or leave a gap.
    const y = 150 + index * 56
    // The dot's centre is 10 above the baseline, about the middle of the characters. A row that
    // goes on with a text has no dot but starts at the same 78, so it lines up with the row above.
    return `${leads ? `<circle cx="52" cy="${y - 10}" r="7" fill="${colour}"/>` : ''}<text x="78" y="${y}">${part}</text>`
  })
  // The field and the size are the same, so one unit is one pixel before the app scales it. The
  // height is needed in the ground's path too, or a long list would run off the coloured part.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 ${height}" width="750" height="${height}">
<path fill="#f2f7fa" d="M0 0h750v${height}H0z"/>
<g fill="#1f2d3d" font-family="${fonts}" font-size="30"><text x="40" y="76" font-size="34" font-weight="600">内容</text>
${rows.join('\n')}</g></svg>`
}
