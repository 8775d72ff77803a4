/** What the sample sailors have written before the back end was started. */
import type { PostKind } from './tables.ts'

/**
 * A sailor is known by place in this list, not by name: makeTables builds the account's number and
 * portrait address from it, and the posts and comments below point to it. The fourth entry, place
 * 3, gets 13600000103 and media/sailors/3.svg. Add new sailors at the end, since one put in the
 * middle would hand later posts, comments and portraits to the wrong people. The third value only
 * reaches drawSailor.
 */
export const sailors: [name: string, brief: string, longHair?: boolean][] = [
  ['二副小赵', '远洋集装箱船二副，正在备考大副'],
  ['机舱老周', '轮机长，二十年机舱经验，爱讲故障排查'],
  ['甲板晓雯', '航海技术专业大四，第一次上船实习', true],
  ['望洋', '散货船船长，跑过四大洋'],
  ['电机员阿俊', '电子电气员，修得了雷达也修得了咖啡机'],
  ['三管小唐', '刚拿证的三管轮，每天学一点'],
  ['大厨老梁', '海上厨师，今天吃什么听我的'],
  ['值班水手长', '甲板上的事，问我就对了'],
  ['林同学', '备考三副，每天刷题一小时'],
  ['海图与茶', '内河转海船，慢慢来，比较快'],
  ['木匠阿海', '靠港就拍照，离港就想家'],
  ['引航站小何', '见习引航员，欢迎交流靠离泊'],
]

/**
 * A post's place in the list sets its age: makeTables dates it at * at * 0.6 + at * 3 + 1 hours
 * back, so places 0, 1 and 2 are 1, 4.6 and 9.4 hours old. It walks the list from the end, which
 * gives older posts the lower ids. The place also seeds the likes, so moving a post changes who
 * likes it. Comments follow their post 9 minutes apart; a seventh under the first post would be
 * dated 63 minutes after it, and so in the future.
 */
interface SamplePost {
  /** The place of its writer above; -1 for the crew member who can be signed in as */
  by: number
  /**
   * Copied unchanged to the stored post. It doesn't force the optional fields below, but the
   * samples keep a pattern: xsl posts have a title and a reward, flyz posts a title and a sub, and
   * the others none of the three.
   */
  type: PostKind
  /**
   * Becomes the post's content. Each letter about a like or a comment on the post carries a copy
   * of it, made when the tables are filled.
   */
  text: string
  /**
   * Left out, it is stored as an empty string, because a stored post must have a title.
   */
  title?: string
  /**
   * Handled like the title: a post without one gets an empty string, not undefined.
   */
  sub?: string
  /**
   * Bare names, without folder or ending: sea-fog-open becomes media/community/sea-fog-open.svg. A
   * name must either fit the pattern in sceneOf or be a key of results, or there is nothing to
   * draw for it. The addresses are joined with commas, so a name can't contain one. Leave the
   * field out when there are no pictures: that stores '[]', whereas an empty list would store an
   * empty string.
   */
  pictures?: string[]
  /**
   * Stored as rewardFee, and left undefined rather than 0 when there is none. No sample sets best,
   * so the sample questions start without a chosen answer.
   */
  reward?: number
  /** By whom, and what */
  comments?: [by: number, text: string][]
}

/** The newest first. */
export const posts: SamplePost[] = [
  {
    by: 8,
    type: 'scj',
    text: '查到成绩了，四门一次过！航海英语81分，是每天值完班跟读半小时攒出来的。把错题本带上船，真的有用。',
    pictures: ['results-1', 'sea-dusk-container'],
    comments: [
      [0, '恭喜！下一步就是评估了，别松劲。'],
      [2, '请问航海英语用的是哪一套题库？'],
      [8, '2024版的，先按章节做，最后两周只做错题。'],
      [3, '当年我考了两次，你比我强。'],
    ],
  },
  {
    by: 10,
    type: 'bkbd',
    text: '早上六点，马六甲海峡，海面像镜子一样。值了这么多班，还是会被这样的天色打动。',
    pictures: ['sea-dusk-open', 'sea-dusk-bulker', 'sea-day-container'],
    comments: [
      [6, '早饭给你留了葱油饼。'],
      [9, '好看，收下当壁纸了。'],
    ],
  },
  {
    by: 1,
    type: 'bkbd',
    text: '分油机跑油，别急着换密封环。先看水封水压力，再看比重环选得对不对，最后才拆分离筒。上个月按这个顺序查，十分钟解决。',
    comments: [
      [5, '记在本子上了，谢谢老轨。'],
      [4, '我们船是电磁阀卡住，也可以先听听声音。'],
      [1, '对，补充得好。'],
    ],
  },
  {
    by: -1,
    type: 'scj',
    text: '下船休假第一天，先把题库刷完一遍。目标：三个月内拿下大副证书。',
    comments: [
      [0, '一起！每天晚上八点打卡。'],
      [3, '休假也别忘了陪家里人。'],
    ],
  },
  { by: 2, type: 'scj', text: '第三遍刷避碰规则，终于分得清“不应妨碍”和“让路”了。分享一个办法：画图，不要背字。' },
  {
    by: 3,
    type: 'bkbd',
    text: '提醒准备上船的同学：正规公司不会在面试前收“占位费”。合同上没有的钱，一分都不要先交。',
    comments: [
      [8, '差一点就交了，谢谢船长。'],
      [7, '收款人是个人账户的，直接拉黑。'],
    ],
  },
  {
    by: 0,
    type: 'scj',
    text: '大副理论还剩船舶管理一门，84分，比上次多了19分。船上没网，全靠离线题库。',
    pictures: ['results-2'],
    comments: [[11, '厉害，最后一门稳住！']],
  },
  {
    by: 6,
    type: 'bkbd',
    text: '出海第40天，绿叶菜只剩白菜和洋葱。今天发了一盆豆芽，全船像过年。',
    comments: [
      [5, '豆芽炒肉，吃了两碗饭。'],
      [10, '下个港口记得补点西红柿。'],
    ],
  },
  {
    by: 11,
    type: 'bkbd',
    text: '今天跟老师傅上了一条三百米的船。他说靠泊靠的不是胆子，是提前一海里就把速度降下来。',
    pictures: ['sea-day-crane'],
  },
  { by: 5, type: 'scj', text: '三管轮证书到手！从报名到拿证八个月，中间还跑了一个航次。' },
  { by: 9, type: 'bkbd', text: '内河船员转海船，服务资历怎么算，我把海事局的答复整理成了一页，需要的留言。' },
  {
    by: 7,
    type: 'bkbd',
    text: '带缆的时候，人不要站在缆绳的圈里，也不要站在回弹区。这句话我每次靠港都说，说多少遍都不多。',
  },
  { by: 4, type: 'scj', text: '电子电气员评估过了。实操考的是发电机并车，手心全是汗。', pictures: ['results-3'] },
  {
    by: 10,
    type: 'bkbd',
    text: '夜里经过一座灯塔，闪光每五秒一次，和灯标表上写的一秒不差。',
    pictures: ['sea-night-lighthouse'],
  },
  { by: 2, type: 'bkbd', text: '实习第一周：晕船三天，第四天能吃饭，第七天能在驾驶台站满四小时。' },
  { by: 8, type: 'scj', text: '航海学刷到第800题，正确率从52%到了78%。天文航海还是最难的一章。' },
  { by: 3, type: 'bkbd', text: '台风季，宁可多绕一天。到港晚了可以解释，走错了没有第二次。' },
  { by: 1, type: 'bkbd', text: '副机排温高一缸，先换喷油器再看气阀间隙。换下来的喷油器记得编号，别混在一起。' },
  { by: 0, type: 'bkbd', text: '交接班多花五分钟：周围有几条船、各自去哪里、船长夜航命令写了什么。下一班会感谢你。' },
  { by: 5, type: 'scj', text: '主推进动力装置70分，压线过的同学请举手。' },
  {
    by: 10,
    type: 'bkbd',
    text: '锚地等泊第三天，对面的船也亮着灯，大家都在给家里打电话。',
    pictures: ['sea-night-container'],
  },
  { by: 9, type: 'scj', text: '三十八岁，重新开始考试。今天船舶结构与货运75分，慢慢来。' },
  {
    by: -1,
    type: 'bkbd',
    text: '青岛靠港，回家的船票已经买好。这个航次一共九十七天。',
    pictures: ['sea-day-crane', 'sea-dusk-open'],
    comments: [[10, '一路顺风！']],
  },
  { by: 7, type: 'bkbd', text: '敲锈之前先看风向，护目镜一定要戴。眼睛只有一双。' },
  { by: 4, type: 'bkbd', text: 'X波段雷达图像发虚，最后发现是波导里进了水。干燥以后一切正常。' },
  { by: 6, type: 'bkbd', text: '有人问海上怎么过生日：长寿面一碗，全船合唱，跑调的那个是船长。' },
  { by: 11, type: 'scj', text: '见习引航员考试通过，接下来是一百艘次的跟班。' },
  { by: 2, type: 'scj', text: 'GMDSS通用操作员，理论和实操同一天考完。遇险呼叫的格式要练到不用想。' },
  {
    by: 5,
    type: 'xsl',
    title: '造水机产水量突然减半，应该先查哪里？',
    text: '真空度正常，海水温度28度，缸套水温度也够。上个月刚清洗过蒸发器，现在产水量只有平时的一半。',
    reward: 50,
    comments: [
      [1, '先看喷射泵的出口压力，再查冷凝器的海水侧有没有堵。海水温度高的时候，冷凝器脏一点就很明显。'],
      [4, '盐度计也看一下，有时候是电磁阀在回流，水都回到蒸发器里去了。'],
    ],
  },
  {
    by: 2,
    type: 'xsl',
    title: '雾中只听到前方有雾号，雷达上没有回波，该怎么办？',
    text: '实习中遇到的情况，能见度不到半海里。想知道每一步的理由，不只是规则的条文。',
    reward: 20,
    pictures: ['sea-fog-open'],
    comments: [[3, '先把速度减到能维持舵效的最低，必要时停住；同时调雷达的增益和海浪抑制，小船的回波常常被压掉了。']],
  },
  {
    by: 9,
    type: 'xsl',
    title: '内河船长转海船三副，需要补哪些培训？',
    text: '有内河一类船长证书和十二年资历，想知道先后顺序和大概的时间。',
    reward: 100,
  },
  {
    by: 8,
    type: 'flyz',
    title: '船员受伤后被要求“私了”，最后拿到了工伤赔偿',
    sub: '保留病历、航海日志和证人联系方式，是这起案件的关键',
    text: '船员在装卸作业中手部受伤，公司提出一次性补偿三千元。经法律援助，人力资源和社会保障部门认定为工伤，由公司支付医疗费和伤残补助。',
  },
  {
    by: 8,
    type: 'flyz',
    title: '拖欠七个月工资，船舶被依法扣押后全部付清',
    sub: '船员工资享有船舶优先权，应当在一年内向法院提出',
    text: '九名船员共同申请扣押船舶。法院扣船第十二天，船东付清工资和遣返费用。',
  },
  {
    by: 8,
    type: 'flyz',
    title: '中介扣留船员证书索要“违约金”，法院判决返还',
    sub: '任何单位和个人都不得扣留船员的证书',
    text: '船员提前三十天书面通知离职，中介以违约为由扣留证书。法院判令立即返还，并赔偿误工损失。',
  },
  {
    by: 8,
    type: 'flyz',
    title: '合同写的是近洋航线，上船才知道要过高风险海域',
    sub: '船员有权拒绝前往，遣返费用由船东承担',
    text: '船员以书面方式提出拒绝，公司先是要求自付机票。经调解，公司安排在下一港口遣返，并支付已工作期间的工资。',
  },
]

/** The results that some of them show. */
export const results: Record<string, [name: string, points: number][]> = {
  'results-1': [
    ['船舶操纵与避碰', 92],
    ['航海学', 86],
    ['船舶管理', 88],
    ['航海英语', 81],
  ],
  'results-2': [['船舶管理（大副）', 84]],
  'results-3': [
    ['船舶电气', 85],
    ['船舶机舱自动化', 79],
    ['信息技术与通信导航', 83],
  ],
}

/** Kind 1 was filmed on visits to companies. */
export const videos: { kind: 1 | 2; file: string; introduction: string }[] = [
  {
    kind: 1,
    file: 'sea-dusk-container',
    introduction:
      '跟着大副登上一万四千箱的集装箱船：从舷梯到驾驶台要爬十一层，船员的房间、健身房和厨房，今天都带你看一遍。',
  },
  { kind: 1, file: 'sea-day-crane', introduction: '码头的一天：桥吊两分钟吊一个箱子，船员怎样配合装卸' },
  { kind: 1, file: 'sea-day-bulker', introduction: '探访散货船东：船队、航线和新三副的第一份合同' },
  { kind: 2, file: 'sea-night-lighthouse', introduction: '认识灯塔的灯质：闪光、等明暗、周期怎样数' },
  { kind: 2, file: 'sea-dusk-bulker', introduction: '日落时分测一次太阳方位，校核罗经差' },
  { kind: 2, file: 'sea-night-container', introduction: '夜航值班：在驾驶台上怎样保护夜视力' },
]
