/** The sample cards of the community layout. */
interface CommunityCard {
  name: string
  brief: string
  text: string
  topic: string
  /** What the user wrote below the post */
  comment?: string
  time: string
  replies: number
  likes: number
}

const card = (text: string, topic: string, comment?: string): CommunityCard => ({
  name: '名字',
  brief: '简介',
  text,
  topic,
  comment,
  time: '2024-05-01',
  replies: 0,
  likes: 0,
})

export const posts = [
  card('第一次独立值航行班，把避碰规则又翻了一遍。', '值班日记'),
  card('靠港补给，拍到了很久没见的晚霞。', '海上生活'),
  card('二副考试通过，谢谢一起刷题的同学。', '备考打卡'),
]

export const bounties = [
  {
    title: '求一份分油机跑油的排查思路',
    text: '水封水正常，更换密封环后仍然跑油，还应该检查哪里？',
    name: '名字',
    time: '2024-05-01',
    joined: 0,
    state: '进行中',
  },
]

export const interactions = [
  card('能见度不良时，雾号应该怎样鸣放？', '避碰规则', '机动船对水移动时，每隔不超过两分钟鸣一长声。'),
  card('主机排温偏高，大家一般先查什么？', '轮机交流', '先看喷油器，再看增压器。'),
  card('远洋航线的淡水够用吗？', '海上生活', '有造水机，省着用没有问题。'),
  card('英语听力怎样提高？', '备考打卡', '每天跟读半小时。'),
  card('换证需要带哪些材料？', '证书办理', '先核对服务资历是否满足。'),
]
