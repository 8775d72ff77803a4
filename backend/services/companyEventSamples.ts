/** What the sample companies publish by themselves: job fairs for schools, and short posts for whoever is at sea. */

export const fairs: { company: number; title: string; condition: string[]; signedUp: number }[] = [
  {
    company: 1,
    title: '2027届航海类毕业生云端双选会（春季）',
    condition: [
      '航海技术、轮机工程、船舶电子电气工程专业2027届毕业生',
      '已取得或正在办理基本安全培训合格证',
      '身体健康，无色盲色弱，裸眼视力0.5以上（驾驶专业）',
    ],
    signedUp: 186,
  },
  {
    company: 5,
    title: '油化船见习驾驶员、轮机员专场',
    condition: ['航海类专业大三、大四在校生', '英语四级425分以上或相当水平', '愿意在油船、化学品船发展'],
    signedUp: 92,
  },
  {
    company: 12,
    title: '集装箱船队实习生招聘宣讲会',
    condition: ['航海技术、轮机工程专业在校生', '能保证连续上船实习12个月'],
    signedUp: 147,
  },
  {
    company: 23,
    title: '女生专场：船舶管理与海务岗位',
    condition: ['航海类及港航管理专业应届毕业生', '有上船实习经历者优先'],
    signedUp: 38,
  },
]

/**
 * Gives the contact part of a fair as three HTML paragraphs: name, telephone with office hours,
 * and a remark about the text message to come. Both values are put in just as they are, so they
 * must be fit to stand in HTML. The text is made per request from the company's present contact
 * rather than stored with the fair, so a changed contact shows at once. When the company can't be
 * found the caller passes two empty strings, and the labels then stand with nothing after them.
 */
export const contactOf = (name: string, phone: string) =>
  `<p>联系人：${name}</p><p>电话：${phone}（工作日9:00—17:00）</p><p>报名后请留意短信，会议号在开始前一天发出。</p>`

/** Posts of companies: the lists begin with the greatest weight. */
export const directPosts: { company: number; text: string; pictures?: string[]; weight?: number }[] = [
  {
    company: 1,
    text: '招聘二副1名，5.4万吨集装箱船，环球航线。\n要求：甲类二副证书，集装箱船资历6个月以上。\n工资3500—3900美元，1月中旬上海洋山港上船。',
    pictures: ['direct-container'],
    weight: 9,
  },
  {
    company: 8,
    text: '急招大管轮、三管轮各1名，1.3万吨化学品船，国内沿海。需持油化证，有化学品船资历优先。工资面议，随时上船。',
    pictures: ['direct-tanker', 'direct-container'],
    weight: 5,
  },
  {
    company: 1,
    text: '三管轮一名，82000吨散货船，澳洲航线，合同6个月，月底上船。持有效证书，有同类船经历优先。',
  },
  { company: 14, text: '散货船招值班水手3名，会操舵，合同期6个月，工资9500元。船上有Wi-Fi，下船当月结清。' },
  { company: 3, text: '招聘船长1名，8.1万吨散货船，东南亚航线。\n近两年有同类船型任职资历，英语能独立应对PSC检查。' },
  { company: 20, text: '', pictures: ['direct-tanker'] },
  { company: 27, text: '大厨1名，国内沿海集装箱船，会做面食，月薪10000元，宁波北仑港上船。' },
  { company: 31, text: '电机员1名，甲类，环球航线，工资4200—4800美元。差旅费凭票报销。' },
  { company: 6, text: '见习三副、见习三管轮各2名，应届毕业生可投。公司安排师傅一对一带教，转正后按职务定薪。' },
  { company: 17, text: '招聘三副1名，多用途船，非洲航线，需完成黄热病疫苗接种。工资3100—3400美元。' },
  { company: 11, text: '值班机工2名，油船，国内沿海，需持油船证。合同期5±1个月，工资8500—10000元。' },
  { company: 35, text: '水手长1名，散货船，熟悉洗舱和克令吊操作，年龄50周岁以下，青岛前湾港上船。' },
  { company: 40, text: '招聘轮机长1名，3万吨散货船，有电控二冲程主机管理经验。工资38000元起，春节后厦门港上船。' },
]

/** What crews say of a company they have sailed for. */
export const opinions: { score: number; is_return: 0 | 1; tags: string; content: string }[] = [
  {
    score: 5,
    is_return: 1,
    tags: '工资准时,伙食好',
    content: '合同写多少发多少，每月10号前到账。下船第五天就把尾款结清了。',
  },
  {
    score: 4,
    is_return: 1,
    tags: '管理规范,网络好',
    content: '体系文件多，但岸基支持及时，备件申请基本一个航次内送到。',
  },
  { score: 3, is_return: 0, tags: '换班及时', content: '船龄偏大，机舱活儿多。换班倒是从来没有拖过。' },
  { score: 5, is_return: 1, tags: '带教用心,工资准时', content: '第一次上船就在这家，大副手把手教靠泊和绑扎检查。' },
]
