/*
 * Explains in one line what a platform key is for, given its name. Names in the table have fixed
 * words; names of the form SERVICE_CLIENT_ID or SERVICE_CLIENT_SECRET get words made from the
 * pattern, so a new service of that kind needs no entry. For any other name the answer is
 * undefined, and the caller must cope with a key that has no explanation. The result is a pair,
 * because the words are translated later and the service name is filled in for {{service}} at that
 * point.
 */
import { text, type Text } from '~/packages/core/text'

/** What each key of the platform is good for. */
const words: Record<string, Text> = {
  AI_GATEWAY_URL: text('admin:keyWords.aiGatewayUrl', 'Where the AI provider answers'),
  AI_GATEWAY_KEY: text('admin:keyWords.aiGatewayKey', 'The key to the AI provider. Without it AI answers are plain'),
  AI_GATEWAY_MODEL: text('admin:keyWords.aiGatewayModel', 'The model that answers usually'),
  ELEVENLABS_API_KEY: text(
    'admin:keyWords.elevenlabsApiKey',
    'Voices for voice agents, and for chat answers that are read aloud',
  ),
  SMTP_URL: text('admin:keyWords.smtpUrl', 'The server that takes all mail, with its password'),
  MAIL_FROM: text('admin:keyWords.mailFrom', 'The sender of mail that no mailbox writes'),
  TEXTS_ADDRESS: text('admin:keyWords.textsAddress', 'Where the provider of text messages takes them'),
  TEXTS_KEY: text('admin:keyWords.textsKey', 'The key to the provider of text messages'),
  VELMORA_ADDRESS: text('admin:keyWords.velmoraAddress', 'Where the mail platform takes what you write to many'),
  VELMORA_KEY: text('admin:keyWords.velmoraKey', 'The key to the mail platform'),
  TWILIO_ACCOUNT: text('admin:keyWords.twilioAccount', 'The account at Twilio that carries calls and texts'),
  TWILIO_KEY: text('admin:keyWords.twilioKey', 'A key to the account at Twilio'),
  TWILIO_KEY_SECRET: text('admin:keyWords.twilioKeySecret', 'The secret of the key to Twilio'),
  TWILIO_APP: text('admin:keyWords.twilioApp', 'The voice application with which browsers make calls'),
  TWILIO_SIGNING_SECRET: text('admin:keyWords.twilioSigningSecret', 'Proves that calls and texts come from Twilio'),
  TWILIO_BUSINESS_PROFILE: text(
    'admin:keyWords.twilioBusinessProfile',
    'The approved business profile for texts to the United States',
  ),
  GELATO_KEY: text('admin:keyWords.gelatoKey', 'Sends print orders of shops to Gelato'),
  CLOUDPRINTER_KEY: text('admin:keyWords.cloudprinterKey', 'Sends print orders of shops to Cloudprinter'),
  PRINTIFY_KEY: text('admin:keyWords.printifyKey', 'Sends print orders of shops to Printify'),
  PRINTIFY_SHOP: text('admin:keyWords.printifyShop', 'The number of your shop at Printify'),
  PLATFORM_STRIPE_KEY: text('admin:keyWords.platformStripeKey', 'The Stripe account that is paid for domains'),
  GOOGLE_PICKER_KEY: text('admin:keyWords.googlePickerKey', 'Lets people choose files of their Google Drive'),
  GOOGLE_ADS_DEVELOPER_TOKEN: text(
    'admin:keyWords.googleAdsDeveloperToken',
    'Lets people connect their accounts at Google Ads',
  ),
  SLACK_SIGNING_SECRET: text('admin:keyWords.slackSigningSecret', 'Proves that calls come from Slack'),
  GLIMMORA_ADDRESS: text('admin:keyWords.glimmoraAddress', 'Where the platform of the sister brand answers'),
  GLIMMORA_KEY: text('admin:keyWords.glimmoraKey', 'The key to the platform of the sister brand'),
  NOTETAKER_ADDRESS: text(
    'admin:keyWords.notetakerAddress',
    'The service that joins meetings elsewhere and records them',
  ),
  NOTETAKER_KEY: text('admin:keyWords.notetakerKey', 'The key to the note-taker'),
  NOTETAKER_SIGNING_SECRET: text('admin:keyWords.notetakerSigningSecret', 'Proves that calls come from the note-taker'),
  CLOUDFLARE_CALLS_APP: text(
    'admin:keyWords.cloudflareCallsApp',
    'The application that carries sound and pictures of meetings',
  ),
  CLOUDFLARE_CALLS_SECRET: text('admin:keyWords.cloudflareCallsSecret', 'The secret of the application for meetings'),
  REALTIMEKIT_ACCOUNT: text('admin:keyWords.realtimekitAccount', 'The account at the service that carries webinars'),
  REALTIMEKIT_APP: text('admin:keyWords.realtimekitApp', 'Your application at the service that carries webinars'),
  REALTIMEKIT_TOKEN: text('admin:keyWords.realtimekitToken', 'The key to the service that carries webinars'),
  PEXELS_KEY: text('admin:keyWords.pexelsKey', 'Stock photos and films in the editors'),
  MUSIC_SEARCH_ADDRESS: text('admin:keyWords.musicSearchAddress', 'Where music for films is found'),
  MUSIC_SEARCH_KEY: text('admin:keyWords.musicSearchKey', 'The key to music for films'),
  GOOGLE_PLACES_KEY: text('admin:keyWords.googlePlacesKey', 'Reads the figures of reviews at Google'),
  VIDEO_RENDERER_ADDRESS: text('admin:keyWords.videoRendererAddress', 'Where the videos of ads are made'),
  VIDEO_RENDERER_KEY: text('admin:keyWords.videoRendererKey', 'The key to where the videos of ads are made'),
  COMPANIES_HOUSE_KEY: text('admin:keyWords.companiesHouseKey', 'The British register of companies'),
  BACKGROUND_REMOVAL_URL: text('admin:keyWords.backgroundRemovalUrl', 'The service that cuts pictures out'),
  BACKGROUND_REMOVAL_KEY: text('admin:keyWords.backgroundRemovalKey', 'The key to the service that cuts pictures out'),
  PROPERTY_LISTINGS_ADDRESS: text(
    'admin:keyWords.propertyListingsAddress',
    'Where listings of houses and flats are found',
  ),
  PROPERTY_LISTINGS_KEY: text('admin:keyWords.propertyListingsKey', 'The key to listings of houses and flats'),
  RATES_ADDRESS: text('admin:keyWords.ratesAddress', 'Daily exchange rates'),
  HOLIDAYS_ADDRESS: text('admin:keyWords.holidaysAddress', 'Public holidays of more countries'),
  PLACE_NAMES_ADDRESS: text('admin:keyWords.placeNamesAddress', 'Names the place where somebody is'),
  PASSWORD_RANGES_ADDRESS: text('admin:keyWords.passwordRangesAddress', 'Knows passwords that have leaked'),
  FIGMA_ADDRESS: text('admin:keyWords.figmaAddress', 'Where Figma answers, if elsewhere'),
  REGISTRAR_ADDRESS: text('admin:keyWords.registrarAddress', 'Where domains are looked up and bought'),
  REGISTRAR_KEY: text('admin:keyWords.registrarKey', 'The key to the registrar of domains'),
}

/**
 * Names whose capitals the general rule would get wrong. That rule keeps the first letter and
 * lowers the rest, which would give "Linkedin" and "Tiktok". The keys here are the part before
 * _CLIENT_, in capitals; a service that is spelled with one leading capital needs no entry.
 */
const services: Record<string, string> = { LINKEDIN: 'LinkedIn', TIKTOK: 'TikTok' }

/** In one line, what a key is for: its words, and the service that they name. */
export function wordsOfKey(name: string): [words: Text, service: string] | undefined {
  // The table goes first, so an entry there overrides the pattern below, even for a name that ends
  // in _CLIENT_ID. The lookup is exact: the name must already be in the form that normalizeKey
  // gives, with capitals and underscores.
  const known = words[name]
  // The service is empty because none of the words in the table has a {{service}} to fill. An
  // entry that used the placeholder would be shown with a gap.
  if (known) return [known, '']
  // For LINKEDIN_CLIENT_ID this gives service 'LINKEDIN' and part 'ID'. The service must be one
  // run of capital letters: a name with a further underscore or a digit before _CLIENT_, such as
  // MY_APP_CLIENT_ID, does not match. exec then returns null, the empty array takes its place, and
  // part stays undefined instead of the destructuring throwing.
  const [, service = '', part] = /^([A-Z]+)_CLIENT_(ID|SECRET)$/.exec(name) ?? []
  // No match leaves part undefined, and a match always fills it with ID or SECRET, so this test
  // alone tells the two cases apart.
  if (!part) return undefined
  // SLACK_CLIENT_ID becomes the sentence about connecting accounts, with 'Slack'; TIKTOK_CLIENT_ID
  // takes 'TikTok' from the table above. The words for a secret say "goes with it" and so make
  // sense only next to the matching ID. They have no placeholder, yet the service is returned for
  // them too, which keeps the pair the same in both cases.
  return [
    part === 'ID'
      ? text('admin:keyWords.clientId', 'Lets people connect their accounts at {{service}}')
      : text('admin:keyWords.clientSecret', 'The secret that goes with it'),
    services[service] ?? service.charAt(0) + service.slice(1).toLowerCase(),
  ]
}
