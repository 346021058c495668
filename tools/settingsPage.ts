import { settings, subjects, type Setting } from '~/packages/core/settings/settings'

/** What a first server needs; the README leads to all others. */
const first =
  'PORT DATA_DIR HOST PUBLIC_ADDRESS DATABASE_URL SMTP_URL MAIL_FROM AI_GATEWAY_URL AI_GATEWAY_KEY AI_GATEWAY_MODEL'.split(
    ' ',
  )

const englishOf = (words: Setting['about']) => (typeof words === 'string' ? words : words.english)

function meaningOf({ about, service = '', example, more }: Setting): string {
  const line = englishOf(about).replace('{{service}}', service)
  const form = example && `As \`${example}\``
  return [line, form, more].filter(Boolean).join('. ')
}

const placeOf = ({ from, isFixed }: Setting) =>
  from === 'build' ? 'build' : from === 'start' || isFixed ? 'start' : 'console'

const tableOf = (rows: Setting[], hasPlace: boolean): string =>
  [
    hasPlace ? '| Setting | Means | From |\n|---|---|---|' : '| Setting | Means |\n|---|---|',
    ...rows.map((one) => `| \`${one.name}\` | ${meaningOf(one)} |${hasPlace ? ` ${placeOf(one)} |` : ''}`),
  ].join('\n')

/** `docs/settings.md`. */
export const settingsPage = (): string => `# Settings

Each is a variable in the environment of the server. The last column says from when it counts:

- **console**: operators can also set it under Service Keys. All servers take that in place of the variable within a minute.
- **start**: from the next start of the server.
- **build**: it is built into the page, as \`npm start\` does. \`.env\` holds those of this copy.

This page is written from \`packages/core/settings/settings.ts\`, which the console reads, too.
${Object.entries(subjects)
  .map(([subject, title]) => {
    const own = settings.filter((one) => one.subject === subject)
    return `\n## ${englishOf(title)}\n\n${tableOf(own, true)}\n`
  })
  .join('')}`

/** The table of the README. */
export const firstSettings = (): string =>
  tableOf(
    settings.filter(({ name }) => first.includes(name)),
    false,
  )
