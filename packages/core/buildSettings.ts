const settings = import.meta.env

/** Fixed when the application is built; `.env` holds the values of this copy. The addresses of the backend stand beside it. */
export const buildSettings = {
  /** The edition, which decides the brand and the modules on offer. */
  flavour: String(settings.VITE_FLAVOUR || 'glimmora-menu'),
  /** Of links that open the phone application. */
  appScheme: String(settings.VITE_APP_SCHEME || 'glimmoramenu'),
  /** Where people get the phone application, if there is one. */
  phoneAppAddress: String(settings.VITE_PHONE_APP_ADDRESS || ''),
  /** Of the phone application on which releases are tried first: it shows which one runs. Its other settings stand in `app/native/`. */
  canaryAppId: String(settings.VITE_CANARY_APP_ID || ''),
  /** The hub of the platform, for apps that are not open to a workspace. */
  hubAddress: String(settings.VITE_HUB_ADDRESS || ''),
  /** Where the bare address leads. */
  startPath: String(settings.VITE_START_PATH || '/auth/login?brand=glimmora'),
  /** The domain of the website about the product. */
  publicSite: String(settings.VITE_PUBLIC_SITE || 'zorvex.example'),
  /** Where the chat finds moving pictures, and the key to it; without one they are not offered. */
  gifAddress: String(settings.VITE_GIPHY_ADDRESS || 'https://api.giphy.com/v1/gifs'),
  gifKey: String(settings.VITE_GIPHY_KEY || ''),
  /** Where the logo of a company is found, with "{domain}" and "{size}" in it; initials stand for all without it. */
  logoAddress: String(settings.VITE_LOGO_ADDRESS || ''),
  /** Counts how the product is used; nothing is counted without it. */
  analyticsAddress: String(settings.VITE_ANALYTICS_ADDRESS || ''),
  /** Where the people who run the platform have their mail: they get past the notice of an outage. */
  staffEmailDomains: String(settings.VITE_STAFF_EMAIL_DOMAINS || '')
    .split(',')
    .filter(Boolean),
  /** How long a session of a sign-in service lasts, whatever the person does; without it sessions renew themselves. */
  sessionHours: Number(settings.VITE_SESSION_HOURS || 0),
  /** The campaign of the partner brand: its mailbox, without which it offers no forms, and its own ways in and to help. */
  tessaly: {
    supportEmail: String(settings.VITE_TESSALY_SUPPORT_EMAIL || ''),
    supportUrl: String(settings.VITE_TESSALY_SUPPORT_URL || ''),
    loginPath: String(settings.VITE_TESSALY_LOGIN_PATH || '/auth/login'),
  },
  /** Whether pictures of templates are fetched before they are scrolled into view. */
  isTemplatePrefetchOn: String(settings.VITE_TEMPLATE_PREFETCH) !== 'false',
  /** Whether everybody may look at the pages of onboarding flows that are not live yet. */
  isFlowHarnessOn: String(settings.VITE_FLOW_HARNESS) === 'true',
}
