/**
 * Ambient declarations without runtime effect: they type the build-time variables, a method of
 * file handles and a package. With no top-level import or export here, the interfaces merge with
 * the global ones of the same name. Each variable is text, so "false" or "0" still counts as true
 * until its reader converts it.
 */
interface ImportMetaEnv {
  readonly VITE_API_HOST: string
  readonly VITE_IMAGE_HOST: string
  readonly VITE_VIDEO_HOST: string
  readonly VITE_FILE_HOST: string
  readonly VITE_LEGACY_HOST: string
  readonly VITE_LEGAL_HOST: string
  readonly VITE_SPEECH_HOST: string
  readonly VITE_SPEECH_APPLICATION: string
  readonly VITE_SPEECH_KEY: string
  readonly VITE_SPEECH_REQUEST: string
  readonly VITE_TITLE_KEY: string
  readonly VITE_PHONE_PASS_PHRASE: string
  readonly VITE_WECHAT_CORP_ID: string
  readonly VITE_CREW_MINI_PROGRAM: string
  readonly VITE_CONTACT_WECHAT: string
  readonly VITE_SERVICE_WECHAT: string
  readonly VITE_COMPANY_HOTLINE: string
  readonly VITE_SERVICE_HOTLINE: string
  readonly VITE_OPERATOR: string
  readonly VITE_SCHOOL_REGISTRATION: string
  readonly VITE_MAP_HOST: string
  readonly VITE_LEGAL_AID_HOTLINE: string
  readonly VITE_TEACHER_SITE: string
  readonly VITE_GUARANTEE_HOTLINE: string
  readonly VITE_APP_VERSION: string
  readonly VITE_STAND_INS: string
  readonly VITE_RELEASED: string
  readonly VITE_PACKAGED: string
}

/** Offered in workers only, which the types of pages leave out. */
interface FileSystemFileHandle {
  createSyncAccessHandle(): Promise<{
    getSize(): number
    write(content: Uint8Array, options?: { at: number }): number
    truncate(size: number): void
    /**
     * Until this is called the file stays locked, and a second access handle on it is refused.
     */
    close(): void
  }>
}

/**
 * Without a body, whatever is imported from the module has the type `any`.
 */
declare module '@vant/touch-emulator'
