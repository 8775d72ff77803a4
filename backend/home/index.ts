/** What the home tab asks for by itself: banners, the user's standing, a newer app. */

import { readFileSync } from 'node:fs'
import { creditsOf } from '../assistant/exchanges.ts'
import { creditStatus, proveIdentity } from '../credit/creditRecords.ts'
import { chooseRank } from '../english/englishRanks.ts'
import { accountWith } from '../shared/accounts.ts'
import { page } from '../shared/legal.ts'
import { pictureUrl } from '../shared/media.ts'
import { Content, type Routes, refused, signedIn } from '../shared/server.ts'
import { signalFlags } from './signalFlags.ts'

/** Every phone has the newest app, until a later one is published. */
const { version } = JSON.parse(readFileSync(new URL('../../package.json', import.meta.url), 'utf8'))

/**
 * Sent as the html of one banner below. That banner has neither url nor path, so a tap falls
 * through to this text.
 */
const DOWNLOAD_NOTICE = `
<h3>出海前，在有网络的地方</h3>
<ol>
<li>在首页点题库名称，再点“题库下载”，选择职务和科目。每套题库下载一次，题目、解析和图片都保存在手机里，最多保存10套。</li>
<li>考哪一版大纲，就选哪一版题库；名称里标有版本，例如“2024版”。</li>
<li>练英语题库，请在“选择题库”页再装上“资源包”，离线时也能点单词看释义、看整题译文。</li>
<li>卡片上的“更新”变亮时，说明题库有了新题或更正。更新只换题目，您的答题记录、收藏和笔记都不变。</li>
</ol>
<h3>换手机或卸载之前</h3>
<p>先在“选择题库”页点“立即同步”，再点右上角的“一键全部同步”。在新手机上登录同一账号，重新下载题库，练习记录就会回来。</p>`

/**
 * What a tap opens is the first of these that is given. Pages without a button of their own are reached this way: what
 * most crews look for comes first, then what leads on to more, then single pages.
 */
const banners: { title: string; picture: string; url?: string; path?: string; html?: string }[] = [
  { title: '船公司名录', picture: 'banner-companies', path: '/pages/jobs/enterprise-zone/enterprise-zone' },
  { title: '我的简历', picture: 'banner-resume', path: '/pages/mine/resume/improveResume' },
  { title: '船员社区', picture: 'banner-community', path: '/pages/discover/indexs' },
  { title: '船员信用档案', picture: 'banner-credit', path: '/pages/home/creditEquity/creditEquity' },
  { title: '求职与招聘', picture: 'banner-applications', path: '/pages/discover/chat/chat' },
  { title: '船企直聘', picture: 'banner-direct', path: '/pages/home/Recruitment/Recruitment' },
  { title: '考试大纲', picture: 'banner-outline', path: '/pages/discover/exam-outline/exam-outline' },
  { title: '出海前先下载题库', picture: 'banner-download', html: DOWNLOAD_NOTICE },
  { title: '走进船公司', picture: 'banner-visit', path: '/pages/home/visit/visit' },
  { title: '云端双选会', picture: 'banner-fairs', path: '/pages/home/meeting/meeting' },
  { title: '船长探船企', picture: 'banner-exploring', path: '/pages/home/exploring/exploring' },
  { title: '船企招聘', picture: 'banner-recruitment', path: '/pages/jobs/release/release' },
  { title: '中介费担保', picture: 'banner-guarantee', path: '/pages/jobs/agency-fee/agency-fee' },
  {
    title: '培训加就业',
    picture: 'banner-employment',
    path: '/pages/sign-up/employment-package/employment-package',
  },
  {
    title: '强化训练营',
    picture: 'banner-training',
    path: '/pages/home/morvane-pingtai2/morvane-pingtai2?type=home&types=qhxly',
  },
  { title: '补考代报名', picture: 'banner-reexamination', path: '/pages/sign-up/resit/resit' },
  { title: '船员心理测评', picture: 'banner-assessment', path: '/pages/mine/recommend/MMPT' },
  { title: '海员薪酬指数', picture: 'banner-wages', path: '/pages/home/Crew-salary/Crew-salary' },
  { title: '找驳船', picture: 'banner-barges', path: '/pages/home/Barge/Barge' },
  { title: '字母拼读表', picture: 'banner-alphabet', url: '/file-host/alphabet.html' },
]

/**
 * Built once when the module loads and served unchanged on each request. The heading of an entry
 * is the first letter of its code word, so a word "Alfa" would be listed under A.
 */
const alphabet = page(
  '字母拼读与单字母信号',
  signalFlags.map(([word, sound, meaning]) => `<b>${word[0]}　${word}</b>（${sound}）<br>${meaning}`),
)

export const home = (): Routes => ({
  'GET /services/api/banner_readonly/': ({ query, origin }) => {
    // Ids are places in the list, counted from 1, and are given before the filter so that a banner
    // asked for by id keeps its number. Moving or inserting a banner therefore changes the ids of
    // those after it. An empty url stays empty instead of becoming the bare origin, because the
    // app takes the first target that is given.
    const results = banners
      .map(({ title, picture, url = '', path = '', html = '' }, index) => ({
        id: index + 1,
        title,
        image: origin + pictureUrl(picture),
        url: url && origin + url,
        path,
        html,
      }))
      .filter(({ id }) => !query.id || query.id === String(id))
    return { count: results.length, results }
  },
  'GET /file-host/alphabet.html': () => alphabet,

  'GET /revarad-api/personal/getVersionUpdating': () => ({
    code: 200,
    data: [
      {
        versionNum: version,
        ios: 1,
        android: 1,
        text: '<p>题库更新更快，断网也能放心练习。</p>',
        apkUrl: 'https://packages.kelvaro.example/kelvaro.apk',
        versionLink: '',
      },
    ],
  }),

  // as the stand-in of Android's installer reads them; any other name is a download that fails
  'GET /stand-ins/packages/:name': ({ params }) => {
    const app = { 'kelvaro.apk': 'com.kelvaro.app', 'foreign.apk': 'com.other.app' }[params.name ?? '']
    // The package id at the start is what tells the two files apart. The rest is spaces up to two
    // million characters, which gives the download a noticeable size. An unknown name leaves app
    // undefined, and that is returned as it is.
    return app && new Content('application/octet-stream', `${app} signed by kelvaro`.padEnd(2_000_000))
  },

  'POST /services/api/get_is_company/': signedIn(({ account, body }) => {
    // Without a user_id the question is about the caller. An id that belongs to nobody is answered
    // with false, not refused.
    const user = body.user_id ? accountWith(body.user_id) : account
    return { code: 0, data: { is_company: user?.company ?? false } }
  }),
  // whether there is a password, never the password
  'POST /services/api/get_user_info/': signedIn(({ account, body }) => {
    // Stays falsy unless the résumé was asked for and the user has one. Spreading a falsy value
    // adds nothing, so the resume key is then absent from the answer, not null.
    const resume = body.contain_resume && account.crew?.resume
    return {
      code: 0,
      data: {
        password: account.password ? '******' : '',
        is_muted: account.muted ? 1 : 0,
        ...(resume && { resume: { id: resume.id, credit_status: creditStatus(account) } }),
      },
    }
  }),
  'POST /services/api/update_user_info/': signedIn(({ account, body }) => {
    // One request changes one thing: an identity card is looked for first, then the English rank,
    // then name and student number. A name sent along with a card is therefore not saved. The
    // tests are against undefined, so an empty or null card or rank still goes to its own handler,
    // which has to judge it.
    const { name, student_no, english_rank, card_front, card_back } = body.data ?? {}
    if (card_front !== undefined) return proveIdentity(account, card_front, card_back)
    if (english_rank !== undefined) return chooseRank(account, english_rank)
    // Both fields are required and blanks count as missing. String() lets a student number sent as
    // a JSON number pass, and it is stored as trimmed text.
    if (!String(name ?? '').trim() || !String(student_no ?? '').trim()) return refused('信息不完整', 99999)
    Object.assign(account, { name: String(name).trim(), studentNo: String(student_no).trim() })
    return { code: 0, msg: '保存成功' }
  }),
  'GET /services/api/user_profile/': signedIn(({ account, query }) => {
    // Users can read only their own profile: another user's id gives an empty list with count 0,
    // just as an unknown one does. The query holds text, so the account's id is made text for the
    // comparison.
    const results =
      query.user === String(account.id)
        ? [{ name: account.name, student_no: account.studentNo ?? '', ...creditsOf(account) }]
        : []
    return { count: results.length, results }
  }),
})
