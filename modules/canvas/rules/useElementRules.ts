import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { text } from '~/packages/core/text'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { decidingRule, ownRules, type RuleLevel } from '~/packages/core/templates/rules/decidingRule'
import { elementKey, type PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import { presetRules, type RulePreset } from '~/shared/drawing/permissions/kindOperations'
import type { Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import { useObservable } from '~/shared/editor/observable'

export const rulesLabel = text('rules:history', 'Rules')

/** What several elements have in common; undefined where they differ. */
type Shared = { isAllowed?: boolean; level?: RuleLevel }

type Patch = PermissionMap | ((element: CanvasElement, entry: PermissionMap) => PermissionMap)

const common = <Value>(values: Value[]) => (values.every((value) => value === values[0]) ? values[0] : undefined)

const ruleEntry = (type: string, operation: Operation, isAllowed: boolean | undefined): PermissionMap => ({
  [elementKey(type, operation)]: isAllowed === undefined ? undefined : isAllowed ? 'allow' : 'deny',
  // The same may stand there without its kind.
  [operation]: undefined,
})

/** The rules of the chosen elements, as their author reads and writes them. */
export function useElementRules(elements: CanvasElement[]) {
  const { design } = useCanvasEditor()
  const rules = useObservable(design.metadata)
  const page = design.store.page(design.state.get().pageId)
  const entryOf = (element: CanvasElement): PermissionMap => ownRules(element, rules.element_permissions) ?? {}

  /** What is undefined in the patch is no rule any more. */
  function write(patch: Patch, isLive?: boolean): void {
    const now = design.metadata.get()
    const next = { ...now.element_permissions }
    for (const element of elements) {
      const entry = ownRules(element, now.element_permissions) ?? {}
      const changed = { ...entry, ...(typeof patch === 'function' ? patch(element, entry) : patch) }
      const left = Object.entries(changed).filter(([, value]) => value !== undefined)
      // An empty entry stays where the element has older rules in itself, which would count again.
      if (left.length > 0 || element.metadata?.permissions) next[element.id] = Object.fromEntries(left)
      else delete next[element.id]
    }
    design.changeRules(rulesLabel, { ...now, element_permissions: next }, isLive)
  }

  const ruleOf = (element: CanvasElement, operation: Operation) =>
    decidingRule({
      element,
      atomicKey: elementKey(element.type, operation),
      templatePermissions: rules.template_permission,
      elementPermissions: rules.element_permissions,
      defaultPermissions: rules.defaultElementPermissions,
      pagePermissions: page?.permissions,
    })

  /** As those who use the template will meet it. */
  function read(operation: Operation): Shared {
    const found = elements.map((element) => ruleOf(element, operation))
    return { isAllowed: common(found.map((one) => one.isAllowed)), level: common(found.map((one) => one.level)) }
  }

  return {
    entryOf,
    /** What all of them say here; "differs" where they don't agree. */
    shared<Value>(read: (entry: PermissionMap) => Value): Value | 'differs' {
      const [first, ...others] = elements.map((element) => read(entryOf(element)))
      const isSame = others.every((other) => JSON.stringify(other) === JSON.stringify(first))
      return isSame && first !== undefined ? first : 'differs'
    },
    write,
    read,
    settle: design.settle,
    /** One switch for all of them. */
    allow: (operation: Operation, isAllowed: boolean | undefined) =>
      write(({ type }) => ruleEntry(type, operation, isAllowed)),
    beganWith: (preset: RulePreset) =>
      elements.every((element) =>
        presetRules(element.type, preset).every(
          ([operation, isOpen]) => ruleOf(element, operation).isAllowed === isOpen,
        ),
      ),
    /** Also decides what can be done with some of them alone, such as with the font of texts among shapes. */
    beginWith: (preset: RulePreset) =>
      write(({ type }) =>
        Object.assign(
          {},
          ...presetRules(type, preset).map(([operation, isOpen]) => ruleEntry(type, operation, isOpen)),
        ),
      ),
  }
}

export type ElementRules = ReturnType<typeof useElementRules>
