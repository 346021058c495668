/*
 * Offers the menu from which a step is added, and hands a freshly made node to onAdd without
 * knowing where it will go. What is on offer depends on the entity of the automation and on
 * whether AI may be used. Actions come from the catalogue, grouped under headings, while the ways
 * to branch and repeat are listed here by hand.
 */
import { Bot, Columns3, Filter, GitFork, Plus, Repeat, Sparkles, Split } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { guardAction, guardedEntity } from '~/packages/core/automations/catalogueItems'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import type { Builder } from './StepColumn'
import { catalogueIcon, newStep } from './stepKinds'

/**
 * Asks for two parts of the builder only, so the menu can be used wherever a catalogue and an
 * entity are at hand.
 */
type Props = { builder: Pick<Builder, 'catalogue' | 'entity'>; onAdd: (node: WorkflowNode) => void }

/** What can come next: the actions of each app, then the ways to branch and to repeat. */
export function AddStep({ builder, onAdd }: Props) {
  const { t } = useTranslation('automations')
  const hasAi = useHasAi()
  const { catalogue, entity } = builder
  // An automation on the guarded entity is a special case: it gets the one guard action and none
  // of the ways to continue.
  const isGuard = entity === guardedEntity
  // Outside the guard case an action fits when it names no entity_type or names the same one as
  // the automation. An action for "task" is thus left out when the entity is "deal", while one
  // without an entity_type is offered for both.
  const actions = catalogue.actionGroups.flatMap(({ display_name, items }): MenuEntry[] => [
    { heading: display_name },
    ...items
      .filter(({ item_key, entity_type }) =>
        isGuard ? item_key === guardAction : !entity_type || entity_type === entity,
      )
      .map(({ item_key, display_name: label, icon }) => ({
        label,
        icon: catalogueIcon(icon),
        // The node is made when the entry is chosen, not when the menu is drawn, so choosing the
        // same entry twice calls newStep twice.
        onSelect: () => onAdd(newStep('action', item_key)),
      })),
  ])
  // "Two ways" is no node type of its own but a condition with branch_mode already set. The spread
  // keeps the rest of the config that newStep prepared, and the mode can still be changed in the
  // settings of the condition.
  const fork = () => {
    const node = newStep('condition')
    return { ...node, config: { ...node.config, branch_mode: true } }
  }
  return (
    <DropdownMenu
      align="center"
      trigger={<IconButton icon={Plus} variant="secondary" size="xs" label={t('addStep', 'Add step')} />}
      entries={[
        ...actions,
        ...(isGuard
          ? []
          : ([
              { heading: t('flow', 'Ways to continue') },
              {
                label: t('step.condition', 'Continue only if'),
                icon: Filter,
                onSelect: () => onAdd(newStep('condition')),
              },
              { label: t('step.branch', 'Two ways'), icon: Split, onSelect: () => onAdd(fork()) },
              { label: t('step.switch', 'Choose by a value'), icon: GitFork, onSelect: () => onAdd(newStep('switch')) },
              { label: t('step.parallel', 'Side by side'), icon: Columns3, onSelect: () => onAdd(newStep('parallel')) },
              { label: t('step.loop', 'Repeat for each'), icon: Repeat, onSelect: () => onAdd(newStep('loop')) },
              ...(hasAi
                ? [
                    {
                      label: t('step.aiDecision', 'AI chooses a way'),
                      icon: Sparkles,
                      onSelect: () => onAdd(newStep('ai_decision')),
                    },
                    {
                      label: t('step.aiAgent', 'AI works towards a goal'),
                      icon: Bot,
                      onSelect: () => onAdd(newStep('ai_agent')),
                    },
                  ]
                : []),
            ] satisfies MenuEntry[])),
      ]}
    />
  )
}
