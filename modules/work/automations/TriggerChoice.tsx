import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CatalogueGroup } from '~/packages/core/automations/catalogueItems'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { catalogueIcon, newStep } from './stepKinds'

type Props = { groups: CatalogueGroup[]; onChoose: (trigger: WorkflowNode) => void }

/** The first question about a new automation: what it waits for. */
export function TriggerChoice({ groups, onChoose }: Props) {
  const { t } = useTranslation('automations')
  return (
    <section aria-labelledby="trigger-choice" className="grid gap-4">
      <h2 id="trigger-choice" className="heading text-lg">
        {t('whenQuestion', 'When should it start?')}
      </h2>
      {groups.map(({ app_key, display_name, items }) => (
        <div key={app_key}>
          <h3 className="mb-1.5 text-xs font-medium text-muted-foreground">{display_name}</h3>
          <ul className="grid gap-2 sm:grid-cols-2">
            {items.map(({ item_key, display_name: name, icon }) => {
              const Icon = catalogueIcon(icon)
              return (
                <li key={item_key}>
                  <button
                    type="button"
                    onClick={() => onChoose(newStep('trigger', item_key))}
                    className="flex w-full items-center gap-3 rounded-lg border bg-card px-3 py-2.5 text-start text-sm font-medium shadow-xs transition-colors duration-fast hover:border-input"
                  >
                    <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
                    {name}
                  </button>
                </li>
              )
            })}
          </ul>
        </div>
      ))}
    </section>
  )
}
