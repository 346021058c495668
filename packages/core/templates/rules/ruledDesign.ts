/*
 * Applies a permission profile to a whole design without altering the records passed in. Elements
 * from every page are flattened into one list of views, the profile is worked out on that list,
 * and what differs is folded back into pages and metadata. New element rules are written to
 * `element_permissions` in the metadata, not onto the elements, and that is also where the next
 * reading looks first.
 */
import { applyPermissionProfile, type ProfileApplyOptions, type ProfileApplyResult } from './applyPermissionProfile'
import type { ElementView, ProfileBody, RuledMetadata, RuleMap } from './profileBody'

export type RuledElement = {
  id: string
  type: string
  name?: string
  text?: string
  /** The field that fills it. */
  mergeTag?: string
  metadata?: { permissions?: unknown; role?: unknown; [member: string]: unknown }
}

export type RuledPage = { id: string; permissions?: RuleMap; elements?: RuledElement[] }

type Metadata = RuledMetadata & { element_permissions?: Record<string, RuleMap | undefined> }

export type RuledDesign<Page extends RuledPage = RuledPage> = { pages: Page[]; metadata: Metadata }

const isMap = (value: unknown): value is RuleMap => typeof value === 'object' && value !== null

const longestRole = 60

/** By what an element is found in another template: its field, or what it is called among the layers. */
function roleOf({ name, text, mergeTag, metadata }: RuledElement): string | undefined {
  // The first that is not blank wins: with role '' and no merge tag, the name ' Title ' gives
  // 'Title'.
  const told = [metadata?.role, mergeTag, name, text].find((one) => typeof one === 'string' && one.trim() !== '')
  return typeof told === 'string' ? told.trim().slice(0, longestRole) : undefined
}

/** The elements of a design with their own rules, wherever these stand. */
export function elementViews({ pages, metadata: { element_permissions: rules } }: RuledDesign): ElementView[] {
  return pages.flatMap(({ elements = [] }) =>
    elements.map((element) => {
      const { id, type, name, text, metadata } = element
      // The two places are not merged: even an empty map in the metadata hides what the element
      // itself carries.
      const own = rules?.[id] ?? metadata?.permissions
      return { id, type, name, text, role: roleOf(element), permissions: isMap(own) ? own : {} }
    }),
  )
}

/**
 * Order of keys counts: {a, b} and {b, a} differ here.
 */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** A design with the rules of a profile; pages and rules that stay as they are stay the same records. */
export function withProfile<Page extends RuledPage>(
  design: RuledDesign<Page>,
  body: ProfileBody,
  options?: Partial<ProfileApplyOptions>,
): { design: RuledDesign<Page>; result: ProfileApplyResult; isChanged: boolean } {
  const { pages, metadata } = design
  const views = elementViews(design)
  const result = applyPermissionProfile(body, metadata, views, pages, options)
  // Views and results are paired by position, so both lists must keep the same order.
  const changed = result.elements.filter(({ permissions }, at) => !isSame(permissions, views[at]?.permissions))
  const rules = Object.fromEntries(changed.map(({ id, permissions }) => [id, permissions]))
  const next = pages.map((page): Page => {
    const patch = result.pagePatches[page.id]
    return patch && !isSame(patch.permissions, page.permissions ?? {}) ? { ...page, ...patch } : page
  })
  // Comparing by identity is enough, as an unchanged page was passed on as the same record.
  const isChanged =
    changed.length > 0 ||
    result.diff.project.length > 0 ||
    result.diff.defaultElements.length > 0 ||
    next.some((page, at) => page !== pages[at])
  return {
    design: {
      pages: next,
      metadata: {
        ...result.metadata,
        ...(changed.length > 0 && { element_permissions: { ...metadata.element_permissions, ...rules } }),
      },
    },
    result,
    isChanged,
  }
}
