/** What the legal aid offers. */
interface Section {
  title: string
  text: string
}
interface Service {
  title: string
  subtitle: string
  icon: string
  sections: Section[]
}

const hours = '咨询时间：周一至周五，上午9:00-11:30；下午1:30-5:00。'

export const services: Service[] = [
  {
    title: '法律咨询',
    subtitle: '就劳动、侵权、合同、继承、婚姻家事等纠纷提供免费法律咨询服务',
    icon: '/static/images/icon185.png',
    sections: [
      {
        title: '1.1 民事',
        text: '劳动和劳务合同（船员服务协议、拖欠工资、工伤、解除合同、遣返费用）；婚姻家庭（离婚、抚养、赡养、继承）；合同（买卖、借贷、租赁、中介服务）；侵权（人身损害、交通事故、名誉和隐私）；物权（房屋、共有财产、相邻关系）。',
      },
      {
        title: '1.2 刑事',
        text: '常见刑事案件的程序和权利说明：诈骗、盗窃、故意伤害、交通肇事、重大责任事故、走私，以及被害人怎样报案和提出赔偿。',
      },
      {
        title: '1.3 行政',
        text: '对海事、边检、海关、人力资源和社会保障等部门的处罚、证书扣留、工伤认定和信息公开决定有异议时，怎样申请复议和提起诉讼。',
      },
      { title: '1.4 咨询时间', text: hours },
    ],
  },
  {
    title: '法律援助',
    subtitle: '文书代写、法律援助、人民调解等法律服务',
    icon: '/static/images/icon186.png',
    sections: [
      {
        title: '1.1 民事诉讼类',
        text: '民事起诉状、答辩状、上诉状、再审申请书；财产保全、船舶扣押、先予执行和强制执行申请书。',
      },
      { title: '1.2 婚姻家庭类', text: '离婚协议、抚养协议、赡养协议、夫妻财产约定、遗嘱和遗产分割协议。' },
      { title: '1.3 合同类', text: '借款、租赁、买卖、委托和中介服务合同的起草与修改；解除合同通知书、催款函。' },
      {
        title: '1.4 劳动类',
        text: '劳动仲裁申请书、工伤认定申请书、解除劳动合同通知书、拖欠工资投诉书、船员服务协议的审查意见。',
      },
      { title: '1.5 刑事诉讼类', text: '刑事报案材料、刑事自诉状、附带民事起诉状、取保候审申请书、谅解书。' },
      { title: '1.6 行政类', text: '行政复议申请书、行政起诉状、听证申请书、政府信息公开申请书。' },
      { title: '1.7 公司类', text: '公司章程、股东协议、股权转让协议、股东会决议和合作协议。' },
      { title: '1.8 咨询时间', text: hours },
    ],
  },
]
