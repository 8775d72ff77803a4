/** Mounts the sample back end on the server that serves the app, in development and after a build. */
import { type Connect, type HttpServer, loadEnv, type Plugin } from 'vite'
import { answering } from './answering/index.ts'
import { guaranteeTexts } from './applications/guaranteeTexts.ts'
import { applications } from './applications/index.ts'
import { assistant, assistantSockets, sellCredits } from './assistant/index.ts'
import { banks } from './banks/index.ts'
import { classes } from './classes/index.ts'
import { community } from './community/index.ts'
import { sellServices } from './credit/creditServices.ts'
import { credit } from './credit/index.ts'
import { english } from './english/index.ts'
import { scoringSockets } from './english/scoring.ts'
import { exams } from './exams/index.ts'
import { home } from './home/index.ts'
import { knowledge } from './knowledge/index.ts'
import { profile } from './profile/index.ts'
import { recruitment } from './recruitment/index.ts'
import { resume } from './resume/index.ts'
import { review } from './review/index.ts'
import { search } from './search/index.ts'
import { services } from './services/index.ts'
import { session } from './session/index.ts'
import { config } from './shared/config.ts'
import { legal } from './shared/legal.ts'
import { media } from './shared/media.ts'
import { pay } from './shared/pay.ts'
import { routeTable } from './shared/routes.ts'
import { serve } from './shared/server.ts'
import { serveSockets } from './shared/sockets.ts'
import { uploads } from './shared/uploads.ts'
import { wallet } from './shared/wallet.ts'
import { shop } from './shop/index.ts'
import { training } from './training/index.ts'
import { sellTraining } from './training/trainingOrders.ts'

/**
 * Builds a Vite plugin that answers the app's requests from within Vite's own server. When that
 * server starts, the mount function loads the environment for its mode, hands it to the route
 * groups that need it, and joins all groups into one table. It then adds one middleware for the
 * table and these path prefixes, and attaches the socket handlers to the HTTP server. Development
 * and preview run the same function, so both answer alike.
 */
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
  /**
   * Null when Vite runs in middleware mode and another program owns the HTTP server; the sockets
   * are then left out while the routes still work.
   */
  httpServer: HttpServer | null
  config: { mode: string }
}

export function sampleBackend(): Plugin {
  const mount = ({ middlewares, httpServer, config: { mode } }: AppServer) => {
    // Without a third argument, loadEnv returns only variables whose names begin with VITE_, so a
    // setting under another name does not reach the route groups.
    const env = loadEnv(mode, process.cwd())
    const shared = [
      config(guaranteeTexts),
      legal(),
      media(),
      pay([sellCredits, sellTraining, sellServices]),
      uploads(),
      wallet(),
    ]
    const routes = routeTable({
      answering: answering(env),
      applications: applications(),
      assistant: assistant(env),
      banks: banks(env),
      classes: classes(env),
      community: community(),
      credit: credit(),
      english: english(env),
      exams: exams(env),
      home: home(),
      knowledge: knowledge(env),
      profile: profile(),
      recruitment: recruitment(),
      resume: resume(),
      review: review(env),
      search: search(env),
      services: services(),
      session: session(env),
      shared,
      shop: shop(),
      training: training(),
    })
    const sockets = [assistantSockets, scoringSockets(env)]
    // Added directly in the hook rather than in a function returned from it, which places it ahead
    // of Vite's own middlewares. Otherwise Vite's fallback to the app's page could answer first.
    middlewares.use(serve(routes, prefixes))
    // The groups are merged into one object, so if two of them used the same key, the later one
    // would win.
    if (httpServer) serveSockets(httpServer, Object.assign({}, ...sockets))
  }
  return { name: 'sample-backend', configureServer: mount, configurePreviewServer: mount }
}
