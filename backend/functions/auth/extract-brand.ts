/*
 * Answers with the brand of a business from one of three sources: newly drawn logos, a public web
 * page, or the text of a document. If several are given, drawing goes before the page and the page
 * before the text. Logos that are drawn or found go through keepLogo into the caller's own folder,
 * so the answer points to a stored copy and not to the foreign site.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { fetchPublicText } from '~/backend/functions/core/fetching/fetchPublicText'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { megabyte } from '~/packages/core/files/megabyte'
import { factsOfPage, factsOfText, logoOfPage, type BrandFacts } from './onboarding/brandFacts'
import { drawLogos } from './onboarding/drawLogos'

const word = v.nullish(v.pipe(v.string(), v.maxLength(2000)))

const wish = v.object({
  /** Draws marks for a business that has none. */
  generateLogo: v.nullish(v.boolean()),
  businessName: word,
  industry: word,
  logoPrompt: word,
  count: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(3)), 3),
  /** A public page to read. */
  url: word,
  /** The words of a document. */
  text: v.nullish(v.pipe(v.string(), v.maxLength(100_000))),
})

const bucket = 'logos'

/** Keeps a logo in the person's own folder, and answers its address without the host, which may change. */
async function keepLogo(bytes: Uint8Array<ArrayBuffer>, type: string, { userId, caller, backend }: FunctionCall) {
  // Only the leading word characters of the subtype are kept, so 'image/png; q=1' gives 'png'. SVG
  // is named apart, though 'svg+xml' would be cut to 'svg' as well.
  const ending = type === 'image/svg+xml' ? 'svg' : (type.split('/')[1] ?? 'png').replace(/\W.*/, '')
  const name = `${userId}/logo-${crypto.randomUUID()}.${ending}`
  // Sends nothing by itself. It wraps the bytes in the form that upload reads, with the type as a
  // header.
  const request = new Request(backend.address, { method: 'POST', body: bytes, headers: { 'content-type': type } })
  await upload(request, { place: { bucket, name }, caller, replace: false }, backend)
  return `/storage/v1/object/public/${bucket}/${name}`
}

const fetchPicture = async (address: string) => readStart(await fetchPublicFile(address), 2 * megabyte)

async function readPage(url: string, call: FunctionCall): Promise<BrandFacts & { logoUrl?: string }> {
  // A bare host name such as 'kiln.example' gets https in front, while an address with http or
  // https stays as typed.
  const address = /^https?:\/\//i.test(url) ? url : `https://${url}`
  const { text: html, type, url: last } = await fetchPublicText(address, megabyte)
  if (!/html/.test(type)) throw new FunctionProblem(415, 'There is no web page at this address')
  const logo = logoOfPage(html, last)
  // A logo that cannot be fetched is left out, and the other facts of the page are still returned.
  const picture = logo ? await fetchPicture(logo).catch(() => undefined) : undefined
  // A picture that was cut off at two megabytes, or that is served as another type, is not kept.
  const isLogo = picture?.isWhole && picture.type.startsWith('image/')
  const logoUrl = isLogo ? await keepLogo(new Uint8Array(picture.bytes), picture.type, call) : undefined
  return { ...factsOfPage(html, last), logoUrl }
}

/** Finds out how a business presents itself, from its website or a document, or draws it a first logo. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { generateLogo, businessName, industry, logoPrompt, count, url, text } = await readBody(call.request, wish)
  if (generateLogo) {
    // An empty name falls back to 'My Brand' just like a missing one.
    const drawn = await drawLogos({ name: businessName || 'My Brand', industry, words: logoPrompt, count })
    const logos = await Promise.all(
      drawn.map(async (svg) => ({ url: await keepLogo(new TextEncoder().encode(svg), 'image/svg+xml', call) })),
    )
    return { logos, logoUrl: logos[0]?.url }
  }
  if (url) return readPage(url.trim(), call)
  // With no source at all this reads an empty text and does not refuse the call.
  return factsOfText(text ?? '')
})
