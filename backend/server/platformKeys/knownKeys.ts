export type KeyGroup = 'ai' | 'mail' | 'phones' | 'print' | 'payments' | 'accounts' | 'meetings' | 'content' | 'domains'

type KnownKey = {
  name: string
  category: KeyGroup
  /** What is found by it: a service of `checks.ts`. */
  check?: string
  /** Says where something is, and is no secret. */
  isAddress?: boolean
  /** Counts from the start of the server alone: what is going on would fall apart between two services. */
  isFixed?: boolean
}

const addressEnd = /_(ADDRESS|URL)$/
const group = (category: KeyGroup, names: string): KnownKey[] =>
  names.split(' ').map((entry) => {
    const [name = '', check] = entry.split(':')
    return { name, category, check, isAddress: addressEnd.test(name) && name !== 'SMTP_URL' }
  })

const accounts = 'GOOGLE MICROSOFT DROPBOX CONFLUENCE NOTION SLACK XERO LINKEDIN FACEBOOK TIKTOK'
  .split(' ')
  .map((name) => `${name}_CLIENT_ID ${name}_CLIENT_SECRET`)
  .join(' ')

/** The settings that operators may also set in the console. After a colon stands how a key can be tried. */
export const knownKeys: KnownKey[] = [
  ...group('ai', 'AI_GATEWAY_URL AI_GATEWAY_KEY:ai AI_GATEWAY_MODEL ELEVENLABS_API_KEY:elevenlabs'),
  ...group('mail', 'SMTP_URL:smtp MAIL_FROM TEXTS_ADDRESS TEXTS_KEY VELMORA_ADDRESS VELMORA_KEY'),
  ...group(
    'phones',
    'TWILIO_ACCOUNT TWILIO_KEY TWILIO_KEY_SECRET:twilio TWILIO_APP TWILIO_SIGNING_SECRET TWILIO_BUSINESS_PROFILE',
  ),
  ...group('print', 'GELATO_KEY CLOUDPRINTER_KEY PRINTIFY_KEY:printify PRINTIFY_SHOP'),
  ...group('payments', 'PLATFORM_STRIPE_KEY:stripe'),
  ...group(
    'accounts',
    `${accounts} GOOGLE_PICKER_KEY GOOGLE_ADS_DEVELOPER_TOKEN SLACK_SIGNING_SECRET GLIMMORA_ADDRESS GLIMMORA_KEY`,
  ),
  ...group('meetings', 'NOTETAKER_ADDRESS NOTETAKER_KEY NOTETAKER_SIGNING_SECRET'),
  ...group(
    'meetings',
    'CLOUDFLARE_CALLS_APP CLOUDFLARE_CALLS_SECRET REALTIMEKIT_ACCOUNT REALTIMEKIT_APP REALTIMEKIT_TOKEN',
  ).map((key) => ({ ...key, isFixed: true })),
  ...group(
    'content',
    'PEXELS_KEY:pexels MUSIC_SEARCH_ADDRESS MUSIC_SEARCH_KEY GOOGLE_PLACES_KEY VIDEO_RENDERER_ADDRESS VIDEO_RENDERER_KEY COMPANIES_HOUSE_KEY:companies BACKGROUND_REMOVAL_URL BACKGROUND_REMOVAL_KEY PROPERTY_LISTINGS_ADDRESS PROPERTY_LISTINGS_KEY RATES_ADDRESS HOLIDAYS_ADDRESS PLACE_NAMES_ADDRESS PASSWORD_RANGES_ADDRESS FIGMA_ADDRESS',
  ),
  ...group('domains', 'REGISTRAR_ADDRESS REGISTRAR_KEY'),
]

const known = new Map(knownKeys.map((key) => [key.name, key]))
/** What opens the database, seals keys, leads requests elsewhere or lets regions in is set where the server starts, and there alone. */
const ownEnd =
  /^(?!CONNECTIONS_|DATABASE_|OUTSIDE_|PUBLIC_|PROXY_|REGION_|VITE_|NODE_|NPM_|OWN_)[A-Z][A-Z0-9]*(_[A-Z0-9]+)*_(KEY|SECRET|TOKEN|CLIENT_ID)$/

/** Whether a setting says where a service is: the key of that service goes there. */
export const isServiceAddress = (name: string): boolean => known.get(name)?.isAddress === true

/** What is no secret may be read while it is typed: addresses, models, the sender of mail. */
export const isPlainKey = (name: string): boolean =>
  isServiceAddress(name) || /_(MODEL|FROM|SHOP|ACCOUNT|APP|CLIENT_ID)$/.test(name)

/** Whether a stored value may take the place of a setting. */
export function mayBeStored(name: string): boolean {
  const key = known.get(name)
  return key ? !key.isFixed : ownEnd.test(name) || /^TWILIO_(ACCOUNT|TOKEN|KEY|KEY_SECRET|APP)_[A-Z]{2}$/.test(name)
}
