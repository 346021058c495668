/*
 * Reads the rules out of the open design and writes rules back into it. ruledDesign takes the
 * pages and metadata as they are now, bodyOfDesign turns them into a profile body, and writeRules
 * puts the rules of such a state into the design, both to apply a profile and to undo that.
 */
import { updatePage } from '~/modules/canvas/commands/pages'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { rulesLabel } from '~/modules/canvas/rules/useElementRules'
import { profileBodyFromTemplate, type ProfileBody } from '~/packages/core/templates/rules/profileBody'
import { elementViews, type RuledDesign } from '~/packages/core/templates/rules/ruledDesign'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/** The open template as profiles see it. */
export const ruledDesign = ({ store, metadata }: OpenDesign): RuledDesign<DesignPage> => ({
  pages: store.pages.get(),
  metadata: metadata.get(),
})

export function bodyOfDesign(design: OpenDesign): ProfileBody {
  const ruled = ruledDesign(design)
  return profileBodyFromTemplate(ruled.metadata, elementViews(ruled))
}

/** What can be given back later: rules only, since the pages may be others by then. */
export function writeRules(design: OpenDesign, { pages, metadata }: RuledDesign<DesignPage>): void {
  // Goes by page id and takes only permissions. A page that has been deleted since is skipped, and
  // one that holds the same permissions object gets no action.
  const actions = pages.flatMap(({ id, permissions }) => {
    const page = design.store.page(id)
    return page && page.permissions !== permissions ? updatePage(id, { permissions }).actions : []
  })
  // Picks the three rule fields only. They are spread over the current metadata below, so a title
  // or other value changed since stays. A field that is undefined here still overwrites, which is
  // how Undo takes away rules that were not there before.
  const { template_permission, defaultElementPermissions, element_permissions } = metadata
  const rules = { template_permission, defaultElementPermissions, element_permissions }
  design.settle()
  // Both writes must stand between this and resumeHistory, which keeps them out of the history.
  // The way back is a second call with the earlier state, as the toast in DescribeRulesDialog
  // does.
  design.suppressHistory()
  if (actions.length > 0) design.run({ label: rulesLabel, actions })
  design.changeRules(rulesLabel, { ...design.metadata.get(), ...rules })
  design.resumeHistory()
}
