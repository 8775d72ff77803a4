/** The outside services that receive personal information, as the app tells its users. */
export const explanations = [
  '为保障应用稳定运行并实现相关功能，Kelvaro会使用关联应用的服务，并接入第三方提供的软件开发工具包（SDK）。',
  '这些第三方为提供服务，可能会收集您的个人信息。我们会依照适用的法律法规，对第三方收集信息的行为进行检查和安全评估。',
  '随着功能升级和服务调整，接入的第三方服务可能发生变化，我们会通过本页及时向您说明。',
  '第三方如何处理您的个人信息，以其官方页面公布的最新规则为准。',
]

export const columns = ['第三方公司', '服务名称', '使用目的/场景', '信息类型', '共享方式', '第三方处理规则']

const FRAMEWORK = '应用框架提供方'
const BY_ITSELF = 'SDK自动收集'

/** One row for each service, in the order of the columns. */
export const services: string[][] = [
  [FRAMEWORK, '一键登录', '使用本机号码一键登录', 'IP地址、应用信息', BY_ITSELF, '以框架提供方公布的隐私政策为准'],
  [
    FRAMEWORK,
    '统一推送',
    '通过手机厂商的推送服务（苹果、华为、小米、OPPO、vivo、魅族、谷歌FCM）和第三方推送服务发送系统消息',
    '应用信息',
    BY_ITSELF,
    '以框架提供方和各手机厂商公布的隐私政策为准',
  ],
  [
    FRAMEWORK,
    '应用运行环境',
    '应用全部功能运行所需的基础模块',
    '设备标识（安卓：IMEI、Android ID、OAID、IMSI、ICCID、MEID；苹果：IDFV、IDFA）、MAC地址、IP地址、位置信息（GPS、WLAN接入点、蓝牙和基站）',
    BY_ITSELF,
    '运行环境收集设备标识，用于统计以及分析启动数据和错误日志，详见框架提供方的用户协议',
  ],
  [
    '财付通支付科技有限公司',
    '微信支付SDK',
    '在线支付',
    '设备标识、硬件型号、软件版本、IP地址、位置信息、移动网络信息、存储读写权限',
    BY_ITSELF,
    'https://www.tenpay.com',
  ],
  [
    '支付宝（中国）网络技术有限公司',
    '支付宝支付SDK',
    '在线支付',
    '设备状态和身份信息、位置信息、运营商信息、Wi-Fi地址、已安装应用列表',
    BY_ITSELF,
    'https://opendocs.alipay.com',
  ],
  [
    '科大讯飞股份有限公司',
    'AI服务功能',
    '深度合成与生成式人工智能服务',
    '无',
    BY_ITSELF,
    '大模型的名称和备案信息以服务提供方的公示为准',
  ],
]
