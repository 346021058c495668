import { readFile } from 'node:fs/promises'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { documentFonts } from '~/packages/core/documents/webFonts'

const block = /@font-face\s*\{[^}]*\}/g
const notFound = () => new FunctionProblem(404, 'There is no font of this name')

/** The faces of a typeface that the application serves itself, one for each weight. */
async function ownSheet(family: string): Promise<string> {
  const known = documentFonts.find((name) => name.toLowerCase() === family.toLowerCase())
  if (!known) throw notFound()
  const sheet = await readFile('app/public/fonts/documents.css', 'utf8')
  const faces = (sheet.match(block) ?? []).filter((face) => face.includes(`'${known}'`))
  const each = faces.flatMap((face) => {
    const weights = /font-weight:\s*(\d+)(?:\s+(\d+))?/.exec(face)
    const [least, most] = [Number(weights?.[1] ?? 400), Number(weights?.[2] ?? weights?.[1] ?? 400)]
    const hundreds = [100, 200, 300, 400, 500, 600, 700, 800, 900].filter((one) => one >= least && one <= most)
    return hundreds.map((one) => face.replace(/font-weight:[^;]*/, `font-weight: ${one}`))
  })
  return each.join('\n').replaceAll("url('", "url('/fonts/")
}

/** The style sheet of a web font. Of the address only the family and its forms count: it leads to no other host. */
export default edgeFunction(async ({ request }) => {
  const wanted = URL.parse(new URL(request.url).searchParams.get('url') ?? '', 'http://fonts.invalid')?.searchParams
  const forms = wanted?.get('family') ?? ''
  const family = forms.split(':')[0]!.trim()
  if (!family || family.length > 100) throw notFound()
  const service = process.env.VITE_FONT_ADDRESS
  const headers = { 'content-type': 'text/css; charset=utf-8' }
  if (!service) return new Response(await ownSheet(family), { headers })
  const address = `${service}?${new URLSearchParams({ family: forms, display: 'swap' })}`
  // As a browser of today, which gets packed fonts.
  const agent = { 'user-agent': 'Mozilla/5.0 Chrome/130.0' }
  const answer = await fetch(address, { headers: agent, signal: AbortSignal.timeout(10_000) })
  if (!answer.ok) throw notFound()
  return new Response(await answer.text(), { headers })
})
