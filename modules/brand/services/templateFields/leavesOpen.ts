import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { permissionsOf } from './allowedFields'

/** Whether the rules of a template let anybody else write something in it. */
export function leavesOpen(pages: DesignPage[], rules: DesignRules): boolean {
  const { canOnElement } = permissionsOf(pages, rules)
  return pages.some((page) => page.elements.some((element) => canOnElement(element, 'editContent', page)))
}
