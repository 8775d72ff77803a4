const env = import.meta.env

/** An address without a host stands on the app's own. Plain HTTP to any other is for this machine alone. */
function hostAddress(value: string): string {
  const url = new URL(value, location.origin)
  const thisMachine = ['localhost', '127.0.0.1', '[::1]'].includes(url.hostname)
  if (url.protocol === 'http:' && url.origin !== location.origin && !thisMachine) url.protocol = 'https:'
  return url.href
}

const withoutSlash = (address: string) => address.replace(/\/$/, '')

/** What one installation of the app sets: read from the environment, see `.env`. */
export const settings = {
  /** Back end: scheme and host, no slash at the end */
  apiHost: withoutSlash(hostAddress(env.VITE_API_HOST)),
  /** Pictures of the back end; ends with a slash */
  imageHost: hostAddress(env.VITE_IMAGE_HOST),
  /** Plays the films of which the back end gives an address on the image host */
  videoHost: hostAddress(env.VITE_VIDEO_HOST),
  fileHost: `${hostAddress(env.VITE_FILE_HOST)}assets/temp/`,
  legacyHost: hostAddress(env.VITE_LEGACY_HOST),
  userAgreement: `${hostAddress(env.VITE_LEGAL_HOST)}agreement.html`,
  privacyPolicy: hostAddress(env.VITE_LEGAL_HOST),
  /** What a crew member agrees to before proving an identity, and before signing by hand */
  identityAgreement: `${hostAddress(env.VITE_LEGAL_HOST)}card.html`,
  signingAgreement: `${hostAddress(env.VITE_LEGAL_HOST)}card2.html`,

  /** Scores what users say: the host, and what it knows the app by */
  speech: {
    address: `${withoutSlash(hostAddress(env.VITE_SPEECH_HOST)).replace(/^http/, 'ws')}/ws?e=0&t=0&version=2`,
    applicationId: env.VITE_SPEECH_APPLICATION,
    signingKey: env.VITE_SPEECH_KEY,
    requestId: env.VITE_SPEECH_REQUEST,
  },

  titleKey: env.VITE_TITLE_KEY,
  phonePassPhrase: env.VITE_PHONE_PASS_PHRASE,
  wechatCorpId: env.VITE_WECHAT_CORP_ID,
  /** WeChat's id of the crews' mini-program */
  crewMiniProgram: env.VITE_CREW_MINI_PROGRAM,
  /** Takes reports of errors in questions */
  contactWechat: env.VITE_CONTACT_WECHAT,
  /** The WeChat id of the customer service */
  serviceWechat: env.VITE_SERVICE_WECHAT,
  /** Companies call it, or write to it in WeChat, to be admitted */
  companyHotline: env.VITE_COMPANY_HOTLINE,
  /** Users call it about training, sign-ups and refunds */
  serviceHotline: env.VITE_SERVICE_HOTLINE,
  /** The company that runs the app */
  operator: env.VITE_OPERATOR,
  /** Where maritime schools register; empty while they can't */
  schoolRegistration: env.VITE_SCHOOL_REGISTRATION,
  /** The public map: its page /search finds the address in `keyword` */
  mapHost: withoutSlash(env.VITE_MAP_HOST),
  /** Gives crews legal advice by phone */
  legalAidHotline: env.VITE_LEGAL_AID_HOTLINE,
  /** Where teachers work on a computer, as they are told it */
  teacherSite: env.VITE_TEACHER_SITE,
  /** Mediates between crew members and agencies */
  guaranteeHotline: env.VITE_GUARANTEE_HOTLINE,
}

/** Constants of their own: so a build holds no way to what they switch off. */
export const released = import.meta.env.VITE_RELEASED === '1'
export const standIns = import.meta.env.VITE_STAND_INS === '1' && !released
/** The build stands in a package for Android or iOS, and has the phone's own ways beside those of its web view */
export const packaged = import.meta.env.VITE_PACKAGED === '1'
