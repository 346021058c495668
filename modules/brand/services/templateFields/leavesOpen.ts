import type { DesignPage } from '~/shared/drawing/page/designPage'
import { resolveDesignPermissions, type DesignRules } from '~/shared/drawing/permissions/designPermissions'

/** Whether the rules of a template let anybody else write something in it. */
export function leavesOpen(pages: DesignPage[], rules: DesignRules): boolean {
  const { canOnElement } = resolveDesignPermissions({
    rules,
    projectType: 'design',
    viewOnly: false,
    openPage: () => pages[0],
  })
  return pages.some((page) => page.elements.some((element) => canOnElement(element, 'editContent', page)))
}
