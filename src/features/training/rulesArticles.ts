/**
 * Builds a fixed list of articles from short tuples of title, subtitle and source, adding an id
 * and the same status to each. The order of the tuples is the order of the list, and `source` may
 * be empty.
 */
export interface Article {
  id: number
  title: string
  sub_title: string
  source: string
  status: 1
}

/** On the rules for the examination and certification of seafarers, as revised in 2020; the latest first. */
const texts: [title: string, sub_title: string, source: string][] = [
  [
    '《海船船员适任考试和发证规则》修订公布',
    '修订后的规则自2020年11月1日起施行。在船船员请留意证书有效期，按新规则安排培训和考试。',
    '交通运输部',
  ],
  [
    '关于做好新规则施行衔接工作的通知',
    '施行前已经参加培训或考试的船员，按衔接安排完成余下科目，已合格的成绩在有效期内继续有效。',
    '海事局',
  ],
  [
    '专家解读：航区和等级怎样划分',
    '先看船，再看证。弄清船舶的航区、总吨和主机功率，就知道自己的证书能上哪条船。',
    '老船长专栏',
  ],
  [
    '专家解读：晋升需要哪些海上服务资历',
    '资历按职务、航区和船舶等级分别计算。每次下船都核对服务簿，缺一页签注就可能晚考一期。',
    '老船长专栏',
  ],
  [
    '专家解读：理论考试与评估的关系',
    '两部分分别报名、分别计算成绩。没有通过的科目可以在规定期限内补考，不必全部重来。',
    '教员手记',
  ],
  [
    '专家解读：证书再有效怎么办理',
    '到期前就可以申请。资历够的直接换证，资历不足的先参加知识更新，别等到上船前才翻证书。',
    '教员手记',
  ],
  [
    '专家解读：特殊培训和适任证书不是一回事',
    '油船、化学品船、液化气船和客船各有合格证。换船型之前，先看自己缺哪一张。',
    '教员手记',
  ],
  ['常见问答：航海院校毕业生如何取证', '从在校考试、船上见习到领取证书，一步一步列给刚离开学校的你。', ''],
]

/**
 * Ids run from 9 down to 2. A text put in front would shift the id of each one after it; one added
 * at the end leaves them as they are.
 */
export const articles: Article[] = texts.map(([title, sub_title, source], index) => ({
  id: 9 - index,
  title,
  sub_title,
  source,
  status: 1,
}))
