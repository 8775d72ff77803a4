/** Only a package for Android has it: see InstallerPlugin.java. */
import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import type { Installer } from './installer'

interface InstallerPlugin {
  addListener(event: 'progress', told: (state: { percent: number }) => void): Promise<PluginListenerHandle>
  download(options: { url: string }): Promise<{ path: string }>
  cancel(): Promise<void>
  install(options: { path: string }): Promise<{ own: boolean }>
}

const plugin = registerPlugin<InstallerPlugin>('Installer')

export const installer: Installer = {
  async download(url, { onProgress, signal }) {
    const listener = await plugin.addListener('progress', ({ percent }) => onProgress(percent))
    const cancel = () => plugin.cancel()
    signal.addEventListener('abort', cancel)
    try {
      signal.throwIfAborted()
      return (await plugin.download({ url })).path
    } finally {
      signal.removeEventListener('abort', cancel)
      listener.remove()
    }
  },
  install: async (path) => (await plugin.install({ path })).own,
}
