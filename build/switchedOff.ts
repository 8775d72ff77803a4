import { loadEnv, type Plugin } from 'vite'

/** Keeps files out of a build that switches them off in src/settings.ts: the bundler itself removes only the ways there. */
export function switchedOff(): Plugin {
  return {
    name: 'switched-off',
    apply: 'build',
    enforce: 'pre',
    config(_, { mode }) {
      const { VITE_PACKAGED, VITE_STAND_INS, VITE_RELEASED } = loadEnv(mode, process.cwd())
      if (VITE_PACKAGED !== '1') off.push('@capacitor/', './androidPhone', './androidInstaller')
      if (VITE_STAND_INS !== '1' || VITE_RELEASED === '1') off.push('./stand-ins/')
    },
    resolveId: (id) => (off.some((start) => id.startsWith(start)) ? { id, external: true } : undefined),
  }
}

const off: string[] = []
