import { isDeepStrictEqual } from 'node:util'
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'
import { freedFields, siteKind, storedSite } from '~/packages/core/templates/rules/siteParts'
import { withheld } from '~/packages/core/templates/rules/withheld'

const website: KindOfProject = {
  table: 'workspace_website_projects',
  otherNames: ['html'],
  held({ restrictions }, before, after, more) {
    const [former, next] = [storedSite(before), storedSite(after)]
    const compare = (pages: typeof next.shown) =>
      withheld(former.shown, pages, siteKind(restrictions ?? {}, former.shown, pages, more))
    const shown = compare(next.shown)
    // What its editor opens has to say the same, with the same fields.
    return shown.length > 0 || next.built.length === 0
      ? shown
      : [...compare(next.built), ...freedFields(former, next, restrictions ?? {})]
  },
  isAsBefore: (former, after) => isDeepStrictEqual(storedSite(former), storedSite(after)),
  async storeContent(sql, id, content) {
    const { designMetadata } = content as { designMetadata?: { source_template?: unknown } | null }
    const template = designMetadata?.source_template
    if (typeof template === 'string') await sql.query('select internal.take_website_rules($1, $2)', [id, template])
  },
}
export default website
