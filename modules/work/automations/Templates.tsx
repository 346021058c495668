import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { nodesOf } from '~/packages/core/automations/workflowNode'
import { automationAddress } from './automationsData'
import { templatesQuery, type AutomationTemplate } from './catalogueData'
import { copyNode } from './lanes'
import { catalogueIcon } from './stepKinds'
import { useCatalogueWords } from '~/shared/flow/useCatalogueWords'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'

/** Ready-made automations of the apps that are switched on. Each opens as a draft. */
export function Templates({ catalogue }: { catalogue: WorkflowCatalogue }) {
  const { t } = useTranslation('automations')
  const say = useCatalogueWords()
  const navigate = useNavigate()
  const { data: templates = [] } = useQuery(templatesQuery)
  const apps = new Set(catalogue.query.data?.apps.map(({ app_key }) => app_key))
  const offered = templates.filter(
    ({ app_key, steps }) => apps.has(app_key ?? '') && catalogue.find(steps[0]?.action_type),
  )
  const start = ({ id, name, steps }: AutomationTemplate) => {
    const nodes = nodesOf(steps).map((node) => {
      const texts = (['title', 'description'] as const).flatMap((key) => {
        const text = node.config[key]
        return typeof text === 'string' ? [[key, say(text)]] : []
      })
      return copyNode({ ...node, config: { ...node.config, ...Object.fromEntries(texts) } })
    })
    const draft = { name: say(name), nodes, template_id: id }
    void navigate(automationAddress('new'), { state: { draft } })
  }
  if (offered.length === 0) return null
  return (
    <section aria-labelledby="ready-made" className="mt-8">
      <h2 id="ready-made" className="heading text-lg">
        {t('readyMade', 'Ready-made')}
      </h2>
      <ul className="mt-3 grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
        {offered.map((template) => {
          const Icon = catalogueIcon(catalogue.find(template.steps[0]?.action_type)?.icon)
          return (
            <li key={template.id}>
              <button
                type="button"
                onClick={() => start(template)}
                className="flex h-full w-full items-start gap-3 rounded-lg border bg-card p-4 text-start shadow-xs transition-colors duration-fast hover:border-input"
              >
                <Icon size={16} className="mt-0.5 shrink-0 text-muted-foreground" aria-hidden />
                <span className="min-w-0">
                  <span className="block text-sm font-medium">{say(template.name)}</span>
                  {template.description && (
                    <span className="mt-0.5 block text-xs text-muted-foreground">{say(template.description)}</span>
                  )}
                </span>
              </button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
