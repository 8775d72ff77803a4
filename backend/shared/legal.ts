/*
 * Serves the legal texts as small HTML pages. `page` wraps a title and paragraphs in a `Content`,
 * which the server sends as HTML instead of turning it into JSON. The four pages are built once,
 * when the module loads, and each request gets the same object.
 */
import { Content, type Routes } from './server.ts'

export const page = (title: string, paragraphs: string[]) =>
  new Content(
    'text/html',
    `<!doctype html><html lang="zh-CN"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title><style>body{margin:0;padding:16px;color:#1f2d3d;font:16px/1.7 -apple-system,"PingFang SC","Noto Sans CJK SC",sans-serif}h1{font-size:18px}</style>
<h1>${title}</h1>${paragraphs.map((text) => `<p>${text}</p>`).join('')}</html>`,
  )

const agreement = page('用户协议', [
  '欢迎使用Kelvaro。本协议说明您使用题库练习、培训报名、求职与社区等服务时双方的权利和义务。',
  '一、账号：您以手机号注册账号，并对账号下的行为负责。同一账号同时只能在一台设备上登录。',
  '二、题库：题库仅供个人备考使用，不得转售、传播或用于其他商业目的。练习记录保存在您的手机中，请及时同步。',
  '三、付费服务：培训报名、就业服务等付费项目以订单页面所列内容、价格和退款规则为准。',
  '四、社区：请文明发言，不得发布虚假招聘、侵犯他人隐私或违反法律法规的内容。',
  '五、协议变更：本协议更新后会在应用内公布，继续使用即表示您接受更新后的协议。',
])

/**
 * Kept apart from the page, so that the bare paragraphs can be used without their HTML.
 */
export const privacyTexts = [
  '我们重视您的个人信息。本政策说明我们收集哪些信息、用于什么目的，以及您如何管理这些信息。',
  '一、收集的信息：注册时的手机号；您主动填写的简历、海上资历和证书信息；您拍摄或选择的照片、手写签名、口语练习的录音；订单和支付结果。',
  '二、信息的用途：用于登录验证、备考服务、求职匹配和订单处理。未经您同意，不会向第三方提供您的简历。',
  '三、保存：题库和练习记录保存在您的手机中，练习记录在您同步数据时上传。笔记、考试答卷、照片、签名和简历在您保存或提交时上传；录音在评分时上传。',
  '四、您的权利：您可以在“我的”中查看、更正个人信息，或注销账户。',
]
const privacy = page('隐私政策', privacyTexts)

const identity = page('身份认证协议', [
  '为核实您是简历的本人，我们需要识别您的居民身份证。',
  '一、用途：身份证正反面照片和识别出的姓名、性别、民族、住址、证件号码、有效期，仅用于信用档案的身份核验。',
  '二、保存：照片加密保存，不向船公司和其他用户展示。您注销账号后即删除。',
  '三、授权：勾选同意即表示您本人授权上述核验。冒用他人身份证件的，须承担相应的法律责任。',
])
const signing = page('电子认证协议', [
  '您在应用内手写的电子签名，与纸质文件上的手写签名具有同等法律效力。',
  '一、签名只用于您确认签署的文件，不会被复制到其他文件。',
  '二、签署完成后，文件、签名和签署日期一并保存，供您和查看您信用档案的船公司核对。',
])

/**
 * The privacy page answers at `/legal/` with its slash: the route table counts the empty part
 * after it, so `/legal` doesn't match.
 */
export const legal = (): Routes => ({
  'GET /legal/card.html': () => identity,
  'GET /legal/card2.html': () => signing,
  'GET /legal/agreement.html': () => agreement,
  'GET /legal/': () => privacy,
})
