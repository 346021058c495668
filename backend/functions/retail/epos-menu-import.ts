import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { fetchPublicText } from '~/backend/functions/core/fetching/fetchPublicText'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { megabyte } from '~/packages/core/files/megabyte'
import { askForMenu, menuOfData, menuOfText, wordsOfPage } from './guests/readMenu'
import { requireShop } from './guests/requireShop'

const body = v.object({
  url: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)),
  /** That of the shop, for menus that only say "$" or "kr". */
  currency: v.optional(v.string()),
})

/** Reads the menu on a public page: as the page describes it for search engines, else by AI, else by its lines with prices. */
export default edgeFunction(async (call) => {
  const { url, currency } = await readBody(call.request, body)
  await requireShop(call)
  const page = await fetchPublicText(/^https?:\/\//i.test(url) ? url : `https://${url}`, 5 * megabyte)
  if (!/html|text\/plain/.test(page.type)) throw new FunctionProblem(415, 'There is no web page at this address')
  const described = menuOfData(page.text)
  if (described.items.length > 0) return described
  const words = wordsOfPage(page.text)
  const provider = await providerOf(call)
  const read = provider && words ? await askForMenu(provider, words).catch(() => undefined) : undefined
  return read && read.items.length > 0 ? read : menuOfText(words, currency)
})
