interface ImportMetaEnv {
  readonly VITE_EDITION: import('@/config/editions').EditionId
  readonly VITE_VERSION: string
  readonly VITE_SERVICE_ROOT?: string
  readonly VITE_DESKTOP_BASE?: string
  readonly VITE_ACCOUNT_KEY: string
}
