/** Mounts the sample back end on the server that serves the app, in development and after a build. */
import { type Connect, type HttpServer, loadEnv, type Plugin } from 'vite'
import { answering } from './answering/index.ts'
import { guarantee } from './applications/guarantee.ts'
import { applications } from './applications/index.ts'
import { platformNotices } from './applications/notices.ts'
import { assistant, assistantSockets, sellCredits } from './assistant/index.ts'
import { banks } from './banks/index.ts'
import { practice } from './banks/practice.ts'
import { classes } from './classes/index.ts'
import { community } from './community/index.ts'
import { companyReturns } from './credit/companyReturns.ts'
import { creditServices, sellServices } from './credit/creditServices.ts'
import { credit } from './credit/index.ts'
import { improvement } from './english/improvement.ts'
import { english } from './english/index.ts'
import { scoring, scoringSockets } from './english/scoring.ts'
import { vocabulary } from './english/vocabulary.ts'
import { exams } from './exams/index.ts'
import { userExams } from './exams/userExams.ts'
import { home } from './home/index.ts'
import { knowledge } from './knowledge/index.ts'
import { profile } from './profile/index.ts'
import { invitations } from './profile/invitations.ts'
import { wallet } from './profile/wallet.ts'
import { recruitment } from './recruitment/index.ts'
import { assessment } from './resume/assessment.ts'
import { resume } from './resume/index.ts'
import { review } from './review/index.ts'
import { search } from './search/index.ts'
import { services } from './services/index.ts'
import { session } from './session/index.ts'
import { config } from './shared/config.ts'
import { legal } from './shared/legal.ts'
import { media } from './shared/media.ts'
import { pay } from './shared/pay.ts'
import { serve } from './shared/server.ts'
import { serveSockets } from './shared/sockets.ts'
import { uploads } from './shared/uploads.ts'
import { shop } from './shop/index.ts'
import { training } from './training/index.ts'
import { sellTraining } from './training/trainingOrders.ts'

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
