import { matchPath } from 'react-router'
import { currentAddress } from '../../shared/nav/currentAddress.ts'

type Shortcut = [name: string, shortName: string, description: string, url: string]

const common = {
  display: 'standalone',
  background_color: '#0f172a',
  theme_color: '#0f172a',
  orientation: 'portrait-primary',
  lang: 'en',
  categories: ['business', 'productivity'],
}

const icon = (src: string, size: number, purpose: string) => ({
  src,
  type: 'image/png',
  sizes: `${size}x${size}`,
  purpose,
})
const sizes = [192, 512]
const productIcons = [
  ...sizes.map((size) => icon(`/icons/icon-${size}.png`, size, 'any')),
  ...sizes.map((size) => icon(`/icons/icon-${size}-maskable.png`, size, 'maskable')),
]
const drawing = (src: string) => ({ src, type: 'image/svg+xml', sizes: 'any' })
const iconsOf = (name: string) => [
  drawing(`/icons/icon-${name}.svg`),
  ...sizes.flatMap((size) => ['any', 'maskable'].map((use) => icon(`/icons/icon-${name}-${size}.png`, size, use))),
]

const chat = '/essentials/chat'
const mail = '/intelligence/mail'

/** What people can install, each with a window of its own. */
const surfaces: Record<string, { start_url: string; shortcuts: Shortcut[]; [member: string]: unknown }> = {
  'manifest.json': {
    // The installed application stays the same one, wherever it starts.
    id: '/home',
    name: 'Zorvex',
    short_name: 'Zorvex',
    description: 'The all-in-one platform for sales, marketing, design, and operations.',
    start_url: chat,
    scope: '/',
    launch_handler: { client_mode: 'focus-existing' },
    icons: [drawing('/favicon.svg?v=2'), ...productIcons],
    screenshots: [{ src: '/images/social-card.png', type: 'image/png', sizes: '1200x630', label: 'Zorvex dashboard' }],
    shortcuts: [
      ['Open chat', 'Chat', 'Jump straight to your chat inbox', chat],
      ['Start a huddle', 'Huddle', 'Open the chat ready to start a huddle', `${chat}?action=start-huddle`],
      ['Open mail', 'Mail', 'Jump to your inbox', mail],
      ['Calendar', 'Calendar', 'Open the week view', `${mail}?view=calendar`],
    ],
  },
  'manifest-chat.webmanifest': {
    id: '/chat',
    name: 'Zorvex Chat',
    short_name: 'Zorvex Chat',
    description: 'Your team chat — messages, mentions, and huddles in a focused window.',
    start_url: '/chat?app=1',
    scope: '/chat',
    icons: iconsOf('chat'),
    shortcuts: [
      ['New message', 'New message', 'Start a new direct message', '/chat?app=1&action=new-message'],
      ['Catch Up', 'Catch Up', 'Review what you missed', '/chat?app=1&view=catch-up'],
    ],
  },
  'manifest-mail.webmanifest': {
    id: mail,
    name: 'Zorvex Mail + Calendar',
    short_name: 'Zorvex Mail',
    description: 'Your email and calendar in one focused window — inbox, threads, and schedule.',
    start_url: `${mail}?app=mail`,
    scope: '/intelligence',
    launch_handler: { client_mode: 'navigate-existing' },
    icons: iconsOf('mail'),
    shortcuts: [
      ['New message', 'New message', 'Compose a new email', `${mail}?app=mail&compose=1`],
      ['Calendar', 'Calendar', 'Open your calendar', '/intelligence/calendar?app=mail'],
    ],
  },
  'manifest-centre.webmanifest': {
    id: '/centre',
    name: 'Zorvex Command Centre',
    short_name: 'Zorvex',
    description:
      "Your team's #general channel plus every notification, approval and alert — in one pocket-sized command centre.",
    start_url: '/centre?app=centre',
    scope: '/centre',
    icons: productIcons,
    shortcuts: [
      ['Team chat', 'Chat', 'Open the #general team channel', '/centre?app=centre'],
      ['Catch Up', 'Catch Up', 'Notifications, approvals and alerts from every app', '/centre?app=centre&tab=catchup'],
    ],
  },
}

/** The manifests whose pages exist, by their file names, with the shortcuts that lead somewhere. */
export function manifestFiles(offeredPaths: string[]): Record<string, string> {
  const hasPage = (address: string) => {
    const path = currentAddress(address).replace(/\?.*/, '')
    return offeredPaths.some((offered) => matchPath(offered, path))
  }
  const files = Object.entries(surfaces).flatMap(([file, { start_url, shortcuts, ...surface }]) => {
    const isMain = file === 'manifest.json'
    if (!isMain && !hasPage(start_url)) return []
    const manifest = {
      ...surface,
      ...common,
      start_url: hasPage(start_url) ? start_url : '/home',
      // So that its pages can tell in a browser that it is installed.
      prefer_related_applications: false,
      related_applications: [{ platform: 'webapp', url: `/${file}` }],
      shortcuts: shortcuts
        .filter(([, , , url]) => hasPage(url))
        .map(([name, short_name, description, url]) => ({ name, short_name, description, url })),
    }
    return [[file, JSON.stringify(manifest)] as const]
  })
  return Object.fromEntries(files)
}
