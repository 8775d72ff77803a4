/** Mounts the sample back end on the server that serves the app, in development and after a build. */
import { type Connect, loadEnv, type Plugin } from 'vite'
import { config } from './config.ts'
import { legal } from './legal.ts'
import { pay } from './pay.ts'
import { serve } from './server.ts'
import { session } from './session.ts'

const prefixes = [
  '/revarad-api/',
  '/services/',
  '/image-host/',
  '/file-host/',
  '/legacy-host/',
  '/legal/',
  '/stand-ins/',
]

export function sampleBackend(): Plugin {
  const mount = ({ middlewares, config: { mode } }: { middlewares: Connect.Server; config: { mode: string } }) => {
    const env = loadEnv(mode, process.cwd())
    middlewares.use(serve({ ...session(env), ...config(), ...pay(), ...legal() }, prefixes))
  }
  return { name: 'sample-backend', configureServer: mount, configurePreviewServer: mount }
}
