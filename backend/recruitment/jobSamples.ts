/** The companies of the sample back end, their ships and what they offer. None of them exists. */
import type { Company, GuaranteeSignUp, Post, Ship } from './jobMarket.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/**
 * Each row needs exactly four words, separated by single spaces: sampleCompanies makes one company
 * of each word and counts four to a row.
 */
const cities: [city: string, province: string, street: string, words: string][] = [
  ['大连', '辽宁省', '中山区港湾街', '瀚程 北辰渔火 安澜港 辽帆'],
  ['青岛', '山东省', '市北区港寰路', '远晟 琴屿 鲁航通 浪石'],
  ['烟台', '山东省', '芝罘区北马路', '芝海源 朝汐 东炮台 仙境航'],
  ['天津', '天津市', '滨海新区新港二号路', '渤帆 津潮 海晏通 大沽灯'],
  ['上海', '上海市', '虹口区东大名路', '申澜 沪锚 北外滩星 吴淞信'],
  ['南京', '江苏省', '鼓楼区江边路', '江豚 金陵帆 燕矶 扬子衡'],
  ['宁波', '浙江省', '北仑区明州路', '甬潮 镇港 梅山信 四明舟'],
  ['舟山', '浙江省', '定海区海滨路', '海润 普陀澜 岱衢 东极星'],
  ['福州', '福建省', '马尾区江滨东大道', '闽帆 罗星 马祖澳 榕海'],
  ['厦门', '福建省', '湖里区东渡路', '鹭江远 日光岩 嵩屿信 五缘舟'],
  ['广州', '广东省', '黄埔区港前路', '南溟 珠帆 穗锚 莲花洋'],
]
/**
 * Indexed by the kind worked out in companyOf. Four neighbouring positions give the kinds 0, 3, 2
 * and 1, so the companies of a city all end differently.
 */
const suffixes = ['船务有限公司', '船舶管理有限公司', '海运有限公司', '国际船员服务有限公司']
/**
 * These don't stand in the order of the kinds; companyOf translates kinds 0, 1, 2 and 3 to the
 * places 1, 2, 0 and 3.
 */
const natures = ['船东', '船东·船舶管理', '船舶管理·船员管理', '船员管理']
const fleets = ['远洋散货船队', '集装箱船队', '油船·化学品船']
const routes = ['远洋航线', '国内沿海航线', '内外兼营航线']
const sizes = ['1-10人', '10-20人', '20-50人', '50人以上']
const surnames = '王李张刘陈杨黄赵周吴徐孙'
const givenNames = ['建平', '海峰', '志强', '丽华', '国栋', '晓燕', '永康', '文静', '德胜']
/**
 * The divisors are the lengths of the two lists, 12 and 9, and have to change with them. Seed 5
 * takes surname 5 and given name 25 % 9 = 7; the pairs repeat after 36 seeds.
 */
const nameOf = (seed: number) => `${surnames[seed % 12]}${givenNames[(seed * 5) % 9]}`

/**
 * Chosen by the same remainder as the fleet, so a given fleet always comes with the same text.
 */
const introductions = [
  (fleet: string, route: string) =>
    `公司自有${fleet}，主营${route}。船员由公司直接管理，合同、社保和工资发放都有专人对接，上船前由指导船长一对一交底。`,
  (fleet: string, route: string) =>
    `为多家船东管理${fleet}，航行于${route}。新船员上船前安排三天岸上熟悉，实习生有固定师傅带教；下船后七个工作日内结清工资。`,
  (fleet: string, route: string) =>
    `以${fleet}为主的航运企业，${route}常年有船。每条船配有卫星宽带，船员每月有免费流量与家人联系。`,
]

/**
 * Stands first in sampleCompanies and so gets id 1, which sampleFleet relies on when it hands out
 * the company's own ships.
 */
const ownCompany: Omit<Company, 'id'> = {
  name: '远洋船舶管理有限公司',
  city: '青岛市',
  province: '山东省',
  type: 2,
  qualification: 1,
  scale: '50人以上',
  nature: '船舶管理·船员管理',
  shipType: '远洋散货船队',
  route: '内外兼营航线',
  introduce:
    '公司成立于2006年，管理散货船、集装箱船和油化船，航线遍及东南亚、中东和欧洲。\n所有职位由船员部直接发布。中介费由平台担保，船员上船以后才结算。',
  address: '山东省青岛市市南区远洋船管大厦12层',
  licenseLegal: '周建国',
  licenseCapital: '5000万元人民币',
  legalCardNo: '91370202MA0CEAN068',
  licenseDate: '2006-04-18',
  linkman: '周建国',
  callNo: '13900000000',
}

/**
 * Everything follows from the position, with nothing random, so each start brings the same
 * companies. The position counts from 0 without the own company: position 0 becomes id 2.
 */
function companyOf(at: number, city: (typeof cities)[number], word: string): Omit<Company, 'id'> {
  const [name, province, street] = city
  // The kind ties name, type, qualification and nature together so that they don't contradict each
  // other. Position 5 gives 15 % 4 = 3: the fourth suffix, type 2, qualification 1 and the fourth
  // nature.
  const kind = (at * 3) % 4
  const fleet = fleets[at % 3] as string
  // an ocean-going fleet isn't kept for the coast alone
  const route = routes[fleet.startsWith('远洋') ? (at % 2) * 2 : (at * 2 + 1) % 3] as string
  // Where city and province are the same, the address names the place once. The numbers keep their
  // length for positions 0 to 43: the product in legalCardNo is cut to 8 digits because it reaches
  // 9 from position 11 on. The licence date stays valid with months 1 to 9 and days 10 to 19:
  // position 7 gives 2016-08-17. The call numbers differ by 13 and begin with 120, which addOwner
  // replaces for those that sign in.
  return {
    name: `${name}${word}${suffixes[kind]}`,
    city: `${name}市`,
    province,
    type: kind === 0 || kind === 2 ? 1 : 2,
    qualification: kind === 3 ? 1 : kind === 1 ? 2 : 0,
    scale: sizes[(at * 7) % 4] as string,
    nature: natures[kind === 0 ? 1 : kind === 2 ? 0 : kind === 1 ? 2 : 3] as string,
    shipType: fleet,
    route,
    introduce: (introductions[at % 3] as (typeof introductions)[number])(fleet, route),
    address: `${province === `${name}市` ? '' : province}${name}市${street}，${word}大厦`,
    licenseLegal: nameOf(at),
    licenseCapital: `${[500, 1000, 2000, 3000][at % 4]}万元人民币`,
    legalCardNo: `91${330100 + at * 101}MA${String(at * 7_919_317 + 20_000_000).slice(0, 8)}`,
    licenseDate: `${2001 + ((at * 5) % 20)}-0${1 + (at % 9)}-1${at % 10}`,
    linkman: nameOf(at + 5),
    callNo: `1200000${String(1000 + at * 13)}`,
  }
}

/** Some have guaranteed the agency fee for long. */
const signUpOf = ({ name, city, address, linkman, callNo }: Omit<Company, 'id'>, at: number): GuaranteeSignUp => ({
  business_license: '',
  address,
  email: `crewing${at + 1}@example.com`,
  name,
  bank: `中国银行${city.replace('市', '')}分行`,
  bank_no: `4563510100${String(at * 7_919_317 + 20_000_000).slice(0, 8)}`,
  linkman,
  call_no: callNo,
  legal_card_no: `37020219750312${1000 + at * 7}`,
  time: 0,
})

export const sampleCompanies = (): Company[] => {
  // Row and column make one running position, 0 to 43 for eleven cities of four words.
  const others = cities.flatMap((city, row) =>
    city[3].split(' ').map((word, column) => companyOf(row * 4 + column, city, word)),
  )
  // Here the position includes the own company, so it is one higher than the one companyOf got.
  // Ids run from 1 without gaps. A guarantee goes to position 0 and to 2, 8, 14 and so on, that is
  // to ids 1, 3, 9, 15; its time of 0 makes isGuaranteed true at once. The spread copies the own
  // company, so an owner set later doesn't end up in the constant.
  return [ownCompany, ...others].map((company, at) => ({
    id: at + 1,
    ...company,
    guarantee: at % 6 === 2 || !at ? signUpOf(company, at) : undefined,
  }))
}

type ShipRow = [name: string, type: string, route: string, tonnage: string, mali: string, built: string]
/**
 * The order matters: the posts of the own company name their ship by its place in this list.
 */
const ownShips: [...ShipRow, onBoard: number, leaving: number][] = [
  ['东方晨星', '集装箱船', '环球航线', '54600', '41200', '2018', 22, 3],
  ['远洋和顺', '散杂货船', '东南亚航海', '32500', '6480', '2012', 19, 1],
  ['远洋和平', '油化船', '国内航线', '12800', '4440', '2015', 17, 0],
]
/**
 * Companies pick from these by id, so several of them have a ship of the same name. The route also
 * decides the currency of the wages: see the test in sampleFleet.
 */
const otherShips: ShipRow[] = [
  ['安平1', '散杂货船', '国内航线', '22500', '5180', '2011'],
  ['长风9', '散杂货船', '环球航线', '81200', '9960', '2016'],
  ['新程68', '集装箱船', '中日韩航线', '18600', '13280', '2009'],
  ['顺达17', '油轮', '国内航线', '7400', '2970', '2014'],
  ['远山', '多用途船', '非洲航线', '28900', '7860', '2013'],
  ['清源6', '化学品船', '东南亚航海', '13100', '4440', '2019'],
  ['江海通8', '散杂货船', '江海航线', '9800', '2500', '2017'],
]

/** What a position pays: abroad in dollars, along the coast in yuan */
const offers: [job: string, level: string, dollars: [number, number], yuan: [number, number]][] = [
  ['二副', '甲类', [3400, 3800], [17000, 19000]],
  ['值班水手', '甲类', [1400, 1600], [9000, 10500]],
  ['轮机长', '甲类', [9000, 10500], [38000, 43000]],
  ['三管轮', '丙一', [3000, 3300], [14000, 16000]],
  ['大副', '甲类', [7000, 8200], [29000, 33000]],
  ['值班机工', '丙一', [1300, 1500], [8500, 10000]],
  ['船长', '甲类', [9800, 11500], [42000, 48000]],
  ['三副', '丙一', [3100, 3400], [15000, 17000]],
  ['大厨', '丁类', [1800, 2100], [10000, 12000]],
  ['二管轮', '甲类', [3400, 3800], [17000, 19000]],
  ['电机员', '甲类', [4200, 4800], [20000, 23000]],
]
const boardings = [
  '下周青岛港上船',
  '月底前上海洋山港上船',
  '随时可上船，宁波北仑港',
  '10天内广州南沙港上船',
  '春节后厦门港上船',
]
const remarks = [
  '合同期6±1个月，船上有Wi-Fi，工资每月按时汇到本人账户。',
  '需有同类船型资历。差旅费凭票报销，下船当月结清。',
  '首次到本公司任职的，请带齐海员证、健康证原件。',
]

/**
 * What a post says, without what addPost gives it: its id, its ship and company, and its times.
 */
type PostFields = Omit<Post, 'id' | 'companyId' | 'fleetId' | 'time' | 'refreshed'>
/**
 * Fills in what most posts have in common. The salary type is also the index of its unit: 0 is
 * negotiable and has no amounts, 1 is in dollars, 2 in yuan. The rest is spread last, so it
 * overrides defaults such as status 1.
 */
const post = (
  [job, shipLevel]: [job: string, level: string],
  [salaryType, salaryStart, salaryEnd]: [type: 0 | 1 | 2, start: string, end: string],
  rest: Partial<PostFields>,
): PostFields => ({
  job,
  shipLevel,
  salaryType,
  salaryStart,
  salaryEnd,
  salaryUnit: ['电议', '$', '￥'][salaryType] as string,
  aboardAddress: '',
  other: '',
  status: 1,
  welfare: '',
  managementFee: 0,
  ...rest,
})

/**
 * The place in this list fixes the post's id, 1 to 5, and the applications in sampleCrew refer to
 * these ids: add new posts at the end. The last one has status 0 and is no longer recruiting.
 */
const ownPosts: [ship: number, hoursAgo: number, PostFields][] = [
  [
    0,
    5,
    post(['二副', '甲类'], [1, '3500', '3900'], {
      aboardAddress: '1月中旬，上海洋山港',
      other: '54600吨集装箱船，需有集装箱船二副资历6个月以上。',
      welfare: '报销差旅',
    }),
  ],
  [
    1,
    26,
    post(['值班水手', '甲类'], [2, '9500', '11000'], {
      aboardAddress: '随时上船，青岛前湾港',
      other: '会操舵，熟悉散货船洗舱。合同期6±1个月。',
      managementFee: 300,
    }),
  ],
  [
    2,
    50,
    post(['大管轮', '丙一'], [0, '', ''], {
      aboardAddress: '月底前，宁波镇海港',
      other: '油化船，需持油化证，薪资按资历面议。',
    }),
  ],
  // the range has yet to be settled
  [1, 75, post(['三副', '甲类'], [1, '', ''], { aboardAddress: '春节后，日照港' })],
  [0, 400, post(['大厨', '丁类'], [1, '1900', '2100'], { aboardAddress: '上海洋山港', status: 0 })],
]

/** The ships and posts of all companies; some have nobody to look for. */
export function sampleFleet(companies: readonly Company[], now: number) {
  // Both lists start empty and only grow, so their length plus one serves as the next id. Ships
  // and posts are numbered across all companies.
  const ships: Ship[] = []
  const posts: Post[] = []
  // Returns the ship as stored, since addPost needs its id and its company.
  const addShip = (companyId: number, ship: ShipRow, currentCount: number, expireCount: number): Ship => {
    const [name, shipType, shipRoute, tonnage, mali, buildDate] = ship
    const fields = { name, shipType, shipRoute, tonnage, mali, buildDate, currentCount, expireCount }
    ships.push({ id: ships.length + 1, companyId, ...fields })
    return ships.at(-1) as Ship
  }
  // The age is in milliseconds before now. A sample post counts as refreshed when it was
  // published, so postsOf lists the youngest first.
  const addPost = ({ id: fleetId, companyId }: Ship, age: number, fields: PostFields) =>
    posts.push({ id: posts.length + 1, companyId, fleetId, time: now - age, refreshed: now - age, ...fields })

  // The own company's ships and posts have to be added before the loop below, or the posts would
  // lose the ids 1 to 5.
  const own = ownShips.map(([a, b, c, d, e, f, onBoard, leaving]) => addShip(1, [a, b, c, d, e, f], onBoard, leaving))
  for (const [ship, hours, fields] of ownPosts) addPost(own[ship] as Ship, hours * HOUR, fields)

  for (const { id } of companies.slice(1)) {
    // Gives 0 to 4 posts: one for id 2, four for id 3, two for id 4. Companies whose id is a
    // multiple of 5 get none, and no ship either.
    const count = (id * 3) % 5
    if (!count) continue
    const ship = addShip(id, otherShips[id % otherShips.length] as ShipRow, 16 + (id % 7), id % 3)
    // Goes by the route, not by the ship's name: domestic and river routes pay in yuan, all others
    // in dollars.
    const abroad = !/国内|江/.test(ship.shipRoute)
    for (let at = 0; at < count; at++) {
      // Steps of 3 through eleven offers give up to four different positions per company. Id 2 has
      // one post: its ship is otherShips[2], which sails abroad, and offer 8 % 11 = 8 is the cook
      // at 1800 to 2100 dollars.
      const [job, level, dollars, yuan] = offers[(id * 4 + at * 3) % offers.length] as (typeof offers)[number]
      const [start, end] = abroad ? dollars : yuan
      const fields = post([job, level], [abroad ? 1 : 2, String(start), String(end)], {
        aboardAddress: boardings[(id + at) % boardings.length],
        other: remarks[(id + at * 2) % remarks.length],
        welfare: at ? '' : '下船结清',
      })
      // Each further post of a company is a day older, and the id shifts them by two hours, so the
      // companies' posts mix in time: for id 3 they are 6, 30, 54 and 78 hours old.
      addPost(ship, at * DAY + id * 2 * HOUR, fields)
    }
  }
  return { ships, posts }
}

/** Crew members who have applied to the sample company. */
export const sampleCrew: {
  /**
   * The market turns each entry into an account, a resume and a wish. An entry's position sets the
   * last digits of its phone number and the age of its applications: five hours less for each
   * place further down.
   */
  name: string
  ancestral: string
  /**
   * The year only; the market subtracts it from the current year to get the age in the resume.
   */
  born: number
  /**
   * Goes into the wish together with aboardInfo, while the name, origin, level and certificates go
   * into the resume.
   */
  job: string
  level: string
  haveCard: string
  aboardInfo: string
  /** The posts applied for, by their ids */
  applied: number[]
}[] = [
  {
    name: '林海生',
    ancestral: '福建省泉州市',
    born: 1994,
    job: '二副',
    level: '甲类',
    haveCard: '',
    aboardInfo: '随时上船',
    applied: [1],
  },
  {
    name: '赵东明',
    ancestral: '山东省日照市',
    born: 1998,
    job: '值班水手',
    level: '甲类',
    haveCard: 'G证',
    aboardInfo: '3天后可上船',
    applied: [2],
  },
  {
    name: '吴启航',
    ancestral: '江苏省南通市',
    born: 1990,
    job: '二副',
    level: '甲类',
    haveCard: 'G证+油证',
    aboardInfo: '10天后可上船',
    applied: [1, 4],
  },
  {
    name: '孙立军',
    ancestral: '辽宁省丹东市',
    born: 1985,
    job: '大管轮',
    level: '丙一',
    haveCard: '油化证',
    aboardInfo: '1个月后可上船',
    applied: [3],
  },
  {
    name: '何文涛',
    ancestral: '河南省信阳市',
    born: 2000,
    job: '值班水手',
    level: '甲类',
    haveCard: '',
    aboardInfo: '随时上船',
    applied: [2],
  },
]
