import { type Text, text } from '~/packages/core/text'

const find = text('help:install.find', 'Find Zorvex among your apps, and open it from there')

const ways: { fits: RegExp; steps: Text[] }[] = [
  {
    fits: /iPhone|iPad/,
    steps: [
      text('help:install.iosShare', 'Press the browser’s share button, a square with an arrow'),
      text('help:install.iosAdd', 'Choose “Add to Home Screen”, then “Add”'),
      find,
    ],
  },
  {
    fits: /Android.*Firefox/,
    steps: [
      text('help:install.menuLine', 'Open the browser’s menu, beside the address'),
      text('help:install.firefoxAdd', 'Choose “Add app to Home screen”, then “Add”'),
      find,
    ],
  },
  {
    fits: /Android/,
    steps: [
      text('help:install.menuLine', 'Open the browser’s menu, beside the address'),
      text('help:install.androidAdd', 'Choose “Add to Home screen”, then “Install”'),
      find,
    ],
  },
  { fits: /Firefox/, steps: [] },
  {
    fits: /Edg\//,
    steps: [
      text('help:install.menuLine', 'Open the browser’s menu, beside the address'),
      text('help:install.edgeAdd', 'Choose “Apps”, then “Install this site as an app”'),
      find,
    ],
  },
  {
    fits: /Chrome/,
    steps: [
      text('help:install.chromeSign', 'Press the icon with a screen and an arrow, at the end of the address'),
      text('help:install.chromeAdd', 'Choose “Install”'),
      find,
    ],
  },
  {
    fits: /Macintosh.*Safari/,
    steps: [
      text('help:install.safariFile', 'Open “File” in the menu bar'),
      text('help:install.safariDock', 'Choose “Add to Dock”, then “Add”'),
      find,
    ],
  },
]

/** How this browser installs a site; nothing where it cannot. A tablet may call itself a computer. */
export function installSteps({ userAgent, maxTouchPoints }: Pick<Navigator, 'userAgent' | 'maxTouchPoints'>): Text[] {
  const named = /Macintosh/.test(userAgent) && maxTouchPoints > 1 ? 'iPad' : userAgent
  return ways.find(({ fits }) => fits.test(named))?.steps ?? []
}
