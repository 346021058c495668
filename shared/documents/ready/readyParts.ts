/** How a family of ready-made templates looks. All of it is written on the elements, so that it fits into any mail or file. */
export type Look = {
  body: string
  heading: string
  ink: string
  muted: string
  soft: string
  line: string
  accent: string
  /** Of the head. A plain colour comes first, for what draws no gradients. */
  ground: string
  radius: number
}

const modern = "Inter,'Plus Jakarta Sans',system-ui,sans-serif"
const common = { ink: '#111827', muted: '#5b6472', line: '#e5e7eb', radius: 16 }

const blend = (angle: number, ...colors: string[]) => `${colors[0]} linear-gradient(${angle}deg,${colors.join(',')})`

/** A head with a soft gradient, rounded cards and small pictures beside the headings. */
export const gradient = (accent: string, second: string, soft: string): Look => ({
  ...common,
  body: modern,
  heading: modern,
  soft,
  accent,
  ground: blend(135, accent, second),
})

/** Bright and large. */
export const bold: Look = {
  ...common,
  body: "Poppins,'Plus Jakarta Sans',system-ui,sans-serif",
  heading: 'Sora,Poppins,system-ui,sans-serif',
  soft: '#fff1f2',
  accent: '#be123c',
  ground: blend(120, '#9d174d', '#be123c', '#c2410c'),
  radius: 24,
}

/** Formal, with rules and numbered clauses. */
export const serif: Look = {
  ...common,
  body: 'Georgia,serif',
  heading: "'Playfair Display',Georgia,serif",
  ink: '#1c2733',
  soft: '#f5f3ec',
  line: '#cfd6df',
  accent: '#1e3a5f',
  ground: blend(180, '#1e3a5f', '#274b78'),
  radius: 0,
}

export const box = (style: string, ...content: string[]): string => `<div style="${style}">${content.join('')}</div>`
/** Stands on white, as most logos are made for it. */
export const logo = box('padding:28px 48px 20px;background:#ffffff', '{{brand.logo}}')

export const sheet = ({ body, ink }: Look, parts: string[], width = 800): string =>
  box(
    `max-width:${width}px;margin:0 auto;background:#ffffff;color:${ink};font-family:${body};font-size:14px;line-height:1.6`,
    ...parts,
  )

type Head = { pill?: string; title: string; below?: string[]; side?: string[] }

/** The coloured head, with what matters most at its end. */
export const head = ({ ground, heading, radius }: Look, { pill, title, below = [], side = [] }: Head): string =>
  logo +
  box(
    `position:relative;overflow:hidden;background:${ground};color:#ffffff;padding:44px 48px;border-radius:${radius}px`,
    radius > 0
      ? box(
          'position:absolute;right:-70px;top:-90px;width:240px;height:240px;border-radius:50%;border:28px solid rgba(255,255,255,.1)',
        )
      : '',
    box(
      'position:relative;display:flex;flex-wrap:wrap;justify-content:space-between;align-items:flex-end;gap:24px',
      box(
        'flex:1 1 320px',
        pill
          ? `<span style="display:inline-block;padding:3px 14px;border-radius:999px;background:rgba(255,255,255,.18);font-size:12px;font-weight:600">${pill}</span>`
          : '',
        `<h1 style="margin:10px 0 0;font-family:${heading};font-size:34px;line-height:1.2;font-weight:700;color:#ffffff">${title}</h1>`,
        ...below.map((line) => box('margin-top:6px;font-size:15px', line)),
      ),
      side.length > 0 ? box('text-align:right', ...side.map((line) => box('font-size:15px', line))) : '',
    ),
  )

export const section = (
  { heading, soft, radius, accent, line }: Look,
  title: string,
  sign: string,
  ...content: string[]
) =>
  box(
    'padding:28px 48px 0',
    `<h2 style="display:flex;align-items:center;gap:12px;margin:0 0 12px;font-family:${heading};font-size:19px;font-weight:700;${radius > 0 ? '' : `color:${accent};padding-bottom:6px;border-bottom:1px solid ${line}`}">`,
    sign
      ? `<span style="display:inline-block;width:34px;height:34px;line-height:34px;border-radius:10px;background:${soft};text-align:center;font-size:17px">${sign}</span>`
      : '',
    `${title}</h2>`,
    ...content,
  )

export const words = (text: string): string => box('white-space:pre-line', text)

/** A label above what it names. */
export const fact = ({ muted }: Look, label: string, ...lines: string[]): string =>
  box(
    'flex:1 1 170px;min-width:0',
    box(`font-size:12px;color:${muted}`, label),
    ...lines.map((line, index) => box(index === 0 ? 'font-weight:600;font-size:15px' : '', line)),
  )

export const facts = ({ soft, radius }: Look, ...all: string[]): string =>
  box(
    `display:flex;flex-wrap:wrap;gap:20px 28px;margin:28px 48px 0;padding:20px 24px;background:${soft};border-radius:${radius}px`,
    ...all,
  )

export const pills = ({ line, accent }: Look, ...all: string[]): string =>
  box(
    'display:flex;flex-wrap:wrap;gap:10px;padding:24px 48px 0',
    ...all.map(
      (text) =>
        `<span style="padding:6px 18px;border:2px solid ${line};border-radius:999px;color:${accent};font-weight:600">${text}</span>`,
    ),
  )

/** The lines as cards, with name, text and sum. */
export const cards = ({ line, radius, muted, accent }: Look, isGrid = false): string =>
  box(
    isGrid ? 'display:grid;grid-template-columns:1fr 1fr;gap:14px' : '',
    '{{#items}}',
    box(
      `display:flex;justify-content:space-between;gap:20px;padding:16px 20px;border:1px solid ${line};border-radius:${Math.min(radius, 16)}px;${isGrid ? '' : 'margin-bottom:10px;'}break-inside:avoid`,
      box('min-width:0', box('font-weight:600', '{{name}}'), box(`font-size:13px;color:${muted}`, '{{description}}')),
      box(`font-weight:700;white-space:nowrap;color:${accent}`, '{{total}}'),
    ),
    '{{/items}}',
  )

/** The lines as a table. The first column holds name and text. */
export const table = ({ line, muted, accent }: Look, columns: [name: string, value: string][]): string => {
  const side = (index: number) => `text-align:${index === 0 ? 'left' : 'right'}`
  const titles = columns.map(
    ([name], index) =>
      `<th style="${side(index)};padding:10px 8px;border-bottom:2px solid ${accent};font-size:12px;color:${muted}">${name}</th>`,
  )
  const cells = columns.map(([, value], index) => {
    const content =
      index === 0 ? `<strong>{{name}}</strong>${box(`font-size:13px;color:${muted}`, '{{description}}')}` : value
    return `<td style="${side(index)};padding:12px 8px;border-bottom:1px solid ${line};vertical-align:top">${content}</td>`
  })
  return `<table style="width:100%;border-collapse:collapse"><thead><tr>${titles.join('')}</tr></thead><tbody>{{#items}}<tr>${cells.join('')}</tr>{{/items}}</tbody></table>`
}

export const sums = ({ muted }: Look, ...rows: [label: string, value: string][]): string =>
  box(
    'margin:14px 0 0 auto;max-width:300px',
    ...rows.map(([label, value]) =>
      box(
        'display:flex;justify-content:space-between;gap:20px;padding:4px 8px',
        `<span style="color:${muted}">${label}</span><span>${value}</span>`,
      ),
    ),
  )

/** The one amount that counts. */
export const total = ({ ground, radius }: Look, label: string, value: string, note = ''): string =>
  box(
    `display:flex;flex-wrap:wrap;justify-content:space-between;align-items:center;gap:6px 20px;margin-top:14px;padding:16px 22px;background:${ground};color:#ffffff;border-radius:${Math.min(radius, 16)}px;break-inside:avoid`,
    `<span>${label}</span><strong style="font-size:22px">${value}</strong>`,
    note && box('width:100%;font-size:13px', note),
  )

export const bullets = (...points: string[]): string =>
  `<ul style="margin:0;padding-left:20px">${points.map((point) => `<li style="margin-bottom:6px">${point}</li>`).join('')}</ul>`

export const steps = ({ ground }: Look, ...points: [name: string, text: string][]): string =>
  points
    .map(([name, text], index) =>
      box(
        'display:flex;gap:16px;margin-bottom:14px;break-inside:avoid',
        `<span style="flex:none;width:34px;height:34px;line-height:34px;border-radius:50%;background:${ground};color:#ffffff;text-align:center;font-weight:700">${index + 1}</span>`,
        box('', box('font-weight:600', name), box('', text)),
      ),
    )
    .join('')

/** Lines to sign by hand, each with who signs there. */
export const signatures = ({ line, muted }: Look, ...people: [caption: string, ...names: string[]][]): string =>
  box(
    'display:flex;flex-wrap:wrap;gap:40px;padding:48px 48px 0;break-inside:avoid',
    ...people.map(([caption, ...names]) =>
      box(
        'flex:1 1 240px',
        box(`height:44px;border-bottom:1px solid ${muted}`),
        box(`margin-top:8px;font-size:12px;color:${muted}`, caption),
        ...names.map((name) => box('font-weight:600', name)),
        box(`margin-top:14px;padding-top:2px;color:${muted};border-color:${line}`, 'Date: ____________________'),
      ),
    ),
  )

export const foot = ({ muted, line }: Look, ...parts: string[]): string =>
  box(
    `display:flex;flex-wrap:wrap;gap:4px 20px;margin:40px 48px 0;padding:18px 0 36px;border-top:1px solid ${line};font-size:12px;color:${muted}`,
    ...parts.map((part) => `<span>${part}</span>`),
  )
