import { readContent } from '~/backend/functions/create/projects/designFiles'
import { findProject } from '~/backend/functions/create/projects/projectRow'
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { ownOrigins } from '~/backend/server/ownAddress'
import { elementsOf } from '~/packages/core/markup/elementsOf'
import { splitAtTags } from '~/packages/core/markup/replaceMarkup'
import { lineOf } from '~/packages/core/markup/textOf'
import { operationRules } from '~/packages/core/templates/rules/permissionCatalogue'
import {
  siteKind,
  type SitePage,
  sitePage,
  type SiteRules,
  storedSite,
} from '~/packages/core/templates/rules/siteParts'
import { type Withheld, withheld } from '~/packages/core/templates/rules/withheld'

/** `before` is how many pages came with earlier requests. */
type Sent = { pages: { slug: string; document: string }[]; frame?: string; before: number }

const letters = (words: string) => words.replaceAll(/\s+/g, '')

/** What a document says that its page does not. The button of a film is drawn for visitors. */
const hasOtherWords = (body: string, page: SitePage) => {
  const known = letters(page.words)
  const lines = splitAtTags(body).flatMap((part, place) => (place % 2 === 0 ? letters(lineOf(part)) : []))
  return lines.some((line) => line !== '▶' && !known.includes(line))
}

/**
 * What the template of a site does not allow of the documents that visitors are about to get. What was saved is held to it
 * already: the documents have to show the same.
 */
export async function heldAsSaved(
  call: FunctionCall,
  projectId: string,
  { pages, frame, before }: Sent,
): Promise<Withheld[]> {
  const project = await call.asService((sql) => findProject(sql, projectId))
  const rules: SiteRules | null | undefined = project.restrictions as SiteRules
  if (!rules) return []
  const { shown } = storedSite(JSON.parse((await readContent(call, projectId)).content))
  const [first] = shown
  const isLocked = rules.template_permission?.locked === true
  const origins = [...ownOrigins(call.backend.address), new URL(call.request.url).origin]
  const read = (document: string) => {
    const [{ inside: body } = { inside: document }] = elementsOf(document, 'body')
    // Pictures have whole addresses there.
    return origins.reduce((markup, origin) => markup.replaceAll(`="${origin}/`, '="/'), body)
  }
  const compare = (saved: SitePage, document: string): Withheld[] => {
    const body = read(document)
    if (isLocked && hasOtherWords(body, saved)) return [{ words: operationRules.editContent.label }]
    // Products, forms and films are drawn anew for visitors: beside the fields a page has other words, then.
    const next = [{ ...sitePage(saved.id, body), words: saved.words }]
    return withheld([saved], next, siteKind(rules, [saved], next))
  }
  const held = pages.flatMap(({ slug, document }, at) => {
    // Pages of older sites have no address of their own until somebody opens them.
    const inPlace = before + at > 0 ? shown[before + at] : undefined
    const saved =
      slug === '' ? first : (shown.find((page) => page.slug === slug) ?? (inPlace?.slug ? undefined : inPlace))
    if (!saved) throw new FunctionProblem(409, 'The website has changed in the meantime. Publish it again')
    return compare(saved, document)
  })
  if (!frame || !first) return held
  const around = [sitePage('frame', read(frame))]
  if (isLocked && hasOtherWords(read(frame), first)) return [{ words: operationRules.editContent.label }]
  return [...held, ...withheld([], around, siteKind(rules, shown, around))]
}
