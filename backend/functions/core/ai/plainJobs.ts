import { createHash } from 'node:crypto'

const sign = 'plain-'
const tones = ['#B9532F', '#33483F', '#2F5597', '#C9922E', '#9DB8AF', '#E9D9C3']

/** The number of a job says all there is to do, so nothing has to be kept. */
export const plainJobId = (kind: string, prompt: string): string =>
  sign + Buffer.from(JSON.stringify([kind, prompt.slice(0, 120)])).toString('base64url')

const escaped = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`)

function drawing(prompt: string): string {
  const numbers = [...createHash('sha256').update(prompt).digest()]
  const shapes = Array.from({ length: 6 }, (_, index) => {
    const [x = 0, y = 0, size = 0, tone = 0] = numbers.slice(index * 4)
    return `<circle cx="${x * 4}" cy="${y * 3}" r="${60 + size}" fill="${tones[tone % tones.length]}" opacity=".85"/>`
  })
  const words = `<text x="512" y="950" text-anchor="middle" font-family="sans-serif" font-size="28" fill="#121a2b">`
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1024 1024" width="1024" height="1024">',
    '<rect width="1024" height="1024" fill="#f8f8f6"/>',
    ...shapes,
    '<rect y="880" width="1024" height="144" fill="#f8f8f6"/>',
    `${words}${escaped(prompt.slice(0, 60))}</text>`,
    `${words.replace('950', '990').replace('28', '20')}Drawn without an AI provider</text></svg>`,
  ].join('')
}

/** How a job is that no provider works on: a picture is drawn from its prompt, anything else cannot be made. */
export function plainJob(jobId: string) {
  if (!jobId.startsWith(sign)) return undefined
  try {
    const [kind, prompt]: [string, string] = JSON.parse(Buffer.from(jobId.slice(sign.length), 'base64url').toString())
    if (kind !== 'image') return { id: jobId, status: 'failed', error: 'AI is not available here yet' }
    const result_url = `data:image/svg+xml;base64,${Buffer.from(drawing(prompt)).toString('base64')}`
    return { id: jobId, status: 'completed', result_url }
  } catch {
    return undefined
  }
}
