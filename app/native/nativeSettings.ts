const settings = import.meta.env

const listed = (text = ''): string[] => text.split(/[\s,]+/).filter(Boolean)

const site: string = settings.VITE_PUBLIC_SITE || 'zorvex.example'
const backend = settings.VITE_BACKEND_URL ? [new URL(settings.VITE_BACKEND_URL).hostname] : []

/** Fixed when the phone application is built, as `buildSettings` is for the page. */
export const nativeSettings = {
  appId: String(settings.VITE_PHONE_APP_ID || ''),
  /** Of the release that is shipped inside the application. */
  version: String(settings.VITE_PHONE_APP_VERSION || ''),
  site,
  /** A host, `*.` with a domain, or `*` for all, each with or without the beginning of a path. */
  allowed: [
    'accounts.google.com',
    'appleid.apple.com',
    'login.microsoftonline.com',
    ...['/terms', '/privacy', '/cookie-policy', '/legal/', '/p/card/'].map((path) => site + path),
    ...backend,
    ...listed(settings.VITE_PHONE_APP_HOSTS),
  ],
  /** Kinds of files that other applications may share with this one, in place of the usual ones. */
  shared: listed(settings.VITE_PHONE_APP_FILES),
}
