/** Mounts the sample back end on the server that serves the app, in development and after a build. */
import { type Connect, type HttpServer, loadEnv, type Plugin } from 'vite'
import { answering } from './answering.ts'
import { applications } from './applications.ts'
import { assessment } from './assessment.ts'
import { assistant, assistantSockets, sellCredits } from './assistant.ts'
import { banks } from './banks.ts'
import { classes } from './classes.ts'
import { community } from './community.ts'
import { companyReturns } from './companyReturns.ts'
import { config } from './config.ts'
import { credit } from './credit.ts'
import { creditServices, sellServices } from './creditServices.ts'
import { english } from './english.ts'
import { exams } from './exams.ts'
import { guarantee } from './guarantee.ts'
import { home } from './home.ts'
import { invitations } from './invitations.ts'
import { knowledge } from './knowledge.ts'
import { legal } from './legal.ts'
import { media } from './media.ts'
import { platformNotices } from './notices.ts'
import { pay } from './pay.ts'
import { practice } from './practice.ts'
import { profile } from './profile.ts'
import { recruitment } from './recruitment.ts'
import { resume } from './resume.ts'
import { review } from './review.ts'
import { scoring, scoringSockets } from './scoring.ts'
import { search } from './search.ts'
import { serve } from './server.ts'
import { services } from './services.ts'
import { session } from './session.ts'
import { shop } from './shop.ts'
import { serveSockets } from './sockets.ts'
import { improvement } from './spoken-english/improvement.ts'
import { training } from './training.ts'
import { sellTraining } from './trainingOrders.ts'
import { uploads } from './uploads.ts'
import { userExams } from './userExams.ts'
import { vocabulary } from './vocabulary.ts'
import { wallet } from './wallet.ts'

const prefixes = [
  '/revarad-api/',
  '/services/',
  '/image-host/',
  '/video-host/',
  '/file-host/',
  '/legacy-host/',
  '/legal/',
  '/shareCode',
  '/stand-ins/',
]

/** What the server has in common in development and after a build */
interface AppServer {
  middlewares: Connect.Server
  httpServer: HttpServer | null
  config: { mode: string }
}

export function sampleBackend(): Plugin {
  const mount = ({ middlewares, httpServer, config: { mode } }: AppServer) => {
    const env = loadEnv(mode, process.cwd())
    const routes = [
      // these share addresses with those below, and leave to them whatever is not their own
      review(env),
      // before the banks, with which it shares addresses: they take whatever is not English
      improvement(),
      english(env),
      vocabulary(),
      session(env),
      guarantee(),
      config(),
      pay([sellCredits, sellTraining, sellServices]),
      legal(),
      media(),
      // before the home tab and the questions, with which it shares the addresses of banners and reports
      community(),
      uploads(),
      userExams(),
      home(),
      banks(env),
      practice(),
      answering(env),
      exams(env),
      knowledge(env),
      scoring(),
      search(env),
      training(),
      classes(env),
      shop(),
      assistant(),
      profile(),
      wallet(),
      resume(),
      assessment(),
      invitations(),
      recruitment(),
      credit(),
      creditServices(),
      companyReturns(),
      applications(),
      platformNotices(),
      services(),
    ]
    const sockets = [assistantSockets, scoringSockets(env)]
    middlewares.use(serve(routes, prefixes))
    if (httpServer) serveSockets(httpServer, Object.assign({}, ...sockets))
  }
  return { name: 'sample-backend', configureServer: mount, configurePreviewServer: mount }
}
