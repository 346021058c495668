import { pageCopier } from '~/modules/canvas/commands/copyElements'
import { fillElement, type FillValues } from '~/shared/editor/placeholders/fillElement'
import { operationsOf } from '~/packages/core/templates/rules/elementActs'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { ElementPatch } from '~/shared/drawing/page/element'
import type { DesignPermissions, DesignRules } from '~/shared/drawing/permissions/designPermissions'

/** The pages with the values of one row. What the rules of the template fix stays as it is. */
export function fillPages(
  pages: DesignPage[],
  filling: FillValues,
  { canOnElement }: Pick<DesignPermissions, 'canOnElement'>,
): DesignPage[] {
  return pages.map((page) => {
    const elements = page.elements.map((element) => {
      const filled = fillElement(element, filling)
      if (filled === element) return element
      const fields = (Object.keys(filled) as (keyof ElementPatch)[]).filter((field) => filled[field] !== element[field])
      const patch: ElementPatch = Object.fromEntries(fields.map((field) => [field, filled[field]]))
      // An empty frame is hidden because nothing fills it, which is no wish to delete it.
      const operations = operationsOf(patch).filter((operation) => operation !== 'delete')
      return operations.every((operation) => canOnElement(element, operation, page)) ? filled : element
    })
    return elements.some((element, place) => element !== page.elements[place]) ? { ...page, elements } : page
  })
}

type Copies = { pages: DesignPage[]; rules: Record<string, Record<string, unknown>> }

/**
 * Pages of their own for a design that holds many of them: each element has another id, and the rules that named it name its
 * copy as well.
 */
export function pagesOfRow(pages: DesignPage[], { element_permissions: known = {} }: DesignRules): Copies {
  const rules: Copies['rules'] = {}
  const follow = (from: string | undefined, to: string) => {
    const own = from && known[from]
    if (own) rules[to] = own
  }
  const copy = pageCopier()
  const copies = pages.map((page): DesignPage => {
    const { elements } = copy(page.elements)
    for (const [place, { id }] of page.elements.entries()) follow(id, elements[place]?.id ?? '')
    const background = page.background && { ...page.background, id: crypto.randomUUID() }
    if (background) follow(page.background?.id, background.id)
    return {
      ...page,
      id: crypto.randomUUID(),
      background,
      elements,
      spreadPosition: undefined,
      figmaSourceInfo: undefined,
    }
  })
  return { pages: copies, rules }
}
