/*
 * Lists the rights that the chosen elements have in common, grouped by content, place and style,
 * with a switch for each. The kinds of the elements decide which operations appear, and
 * useElementRules supplies the present value, the level it comes from and the writes. Where a
 * right has finer limits, such as text lengths, picture sources or colors, their controls are
 * nested in its switch. They receive the same rules object, so switches and details work on one
 * set of rules.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { InspectorSection } from '~/modules/canvas/editor/inspector/InspectorSection'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { RuleLevel } from '~/packages/core/templates/rules/decidingRule'
import { elementKey, elementKind } from '~/shared/drawing/permissions/atomicPermission'
import { commonOperations, type RuleGroup } from '~/shared/drawing/permissions/kindOperations'
import { type Operation, operationRules } from '~/packages/core/templates/rules/permissionCatalogue'
import { AllowedColors } from './AllowedColors'
import { PictureSources } from './PictureSources'
import { PresetButtons } from './PresetButtons'
import { RuleSwitch } from './RuleSwitch'
import { TextLimits } from './TextLimits'
import { useElementRules } from './useElementRules'

/**
 * The record type demands a heading for each RuleGroup, so a new group doesn't compile until it
 * has one here.
 */
const groupLabels: Record<RuleGroup, Text> = {
  content: text('rules:groups.content', 'Content'),
  place: text('rules:groups.place', 'Place'),
  style: text('rules:groups.style', 'Style'),
}

/**
 * Names the level that a value is inherited from. "element" is left out because a rule set on the
 * element itself gets a reset button in place of a source.
 */
const sources: Record<Exclude<RuleLevel, 'element'>, Text> = {
  page: text('rules:from.page', 'From the page'),
  default: text('rules:from.default', 'For all elements'),
  template: text('rules:from.template', 'From the template'),
  system: text('rules:from.system', 'No rule'),
}

/** What the people who use the template may do with the chosen elements. */
export function ElementRulesPanel({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('rules')
  const rules = useElementRules(elements)
  // One kind per element, repeats included, in the order of the elements.
  const kinds = elements.map(({ type }) => elementKind(type))
  const groups = commonOperations(kinds)
  const [first] = elements
  // Nothing chosen, nothing shown. It also protects the code below, which reads the id and type of
  // the first element, and keeps isKind from being true for an empty list.
  if (!first) return null

  const detailsOf = (operation: Operation) => {
    // All elements must be of this one kind. An image chosen together with a logo fits neither
    // test, so their shared content right appears without picture sources.
    const isKind = (kind: string) => kinds.every((each) => each === kind)
    if (operation === 'editContent' && isKind('text')) return <TextLimits elements={elements} rules={rules} />
    if (operation === 'editContent' && (isKind('image') || isKind('logo') || isKind('video'))) {
      return <PictureSources elements={elements} rules={rules} />
    }
    // Colors can be limited for the fill of texts; any other operation that gets this far has no
    // details.
    return operation === 'styleFill' && isKind('text') ? <AllowedColors rules={rules} /> : undefined
  }

  return (
    <InspectorSection title={t('people', 'People may…')}>
      <PresetButtons rules={rules} />
      {Object.entries(groups).map(
        ([group, operations]) =>
          operations.length > 0 && (
            <section key={group} className="pt-1">
              <h4 className="pb-1 text-xs text-muted-foreground">
                {t(groupLabels[group as RuleGroup].key, groupLabels[group as RuleGroup].english)}
              </h4>
              {operations.map((operation) => {
                // The value and its level come together: the switch shows the first, while the
                // second decides between naming a source and offering a reset.
                const { isAllowed, level } = rules.read(operation)
                const { label, explanation } = operationRules[operation]
                // Stays undefined when no level is given as well, so the row then names no origin.
                // For the level "page" it is "From the page".
                const source = level && level !== 'element' ? sources[level] : undefined
                return (
                  <RuleSwitch
                    // Limits that were open belong to another element.
                    key={`${first.id} ${operation}`}
                    label={t(label.key, label.english)}
                    explanation={t(explanation.key, explanation.english)}
                    value={isAllowed}
                    source={source && t(source.key, source.english)}
                    onReset={level === 'element' ? () => rules.allow(operation, undefined) : undefined}
                    onChange={(isOn) => rules.allow(operation, isOn)}
                    keys={[elementKey(first.type, operation)]}
                  >
                    {detailsOf(operation)}
                  </RuleSwitch>
                )
              })}
            </section>
          ),
      )}
    </InspectorSection>
  )
}
