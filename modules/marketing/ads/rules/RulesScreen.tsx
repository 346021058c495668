import { useQuery } from '@tanstack/react-query'
import { Plus, Workflow } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { QueryView } from '~/shared/ui/QueryView'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { RuleDialog } from './RuleDialog'
import { RuleRow } from './RuleRow'
import { emptyRuleForm, toRuleForm, type RuleForm } from './rules'
import { ruleOf, rulesQuery } from './rulesData'
import { formOfTemplate, ruleTemplates, type RuleTemplate } from './ruleTemplates'
import { useCreateRule } from './useRuleChanges'

/** What may happen to campaigns by itself, and what did. */
export function RulesScreen() {
  const { t } = useTranslation('ads')
  const [params, setParams] = useSearchParams()
  const { canCreateRules, canEditRules } = useAdPermissions()
  const query = useQuery(rulesQuery(useWorkspaceId()))
  const [begun, setBegun] = useState<{ id: string; form: RuleForm }>()
  const begin = (form: RuleForm) => setBegun({ id: crypto.randomUUID(), form })
  const opened = query.data?.find(({ id }) => id === params.get('rule'))
  const close = () => {
    setBegun(undefined)
    setParams({}, { replace: true })
  }
  const newRule = canCreateRules && (
    <HeaderButton icon={Plus} label={t('rules.new', 'New Rule')} onClick={() => begin(emptyRuleForm)} />
  )
  return (
    <AdsPage scrolls action={newRule}>
      <div className="mx-auto max-w-form">
        <QueryView
          query={query}
          errorTitle={t('rules.failed', 'The rules could not be loaded')}
          empty={
            <EmptyState
              icon={Workflow}
              title={t('rules.none', 'No rules yet')}
              text={t('rules.use', 'A rule pauses, resumes or changes campaigns based on their results, or alerts you')}
            />
          }
        >
          {(rules) => (
            <ul className="divide-y border-b">
              {rules.map((rule) => (
                <RuleRow key={rule.id} rule={rule} onEdit={() => setParams({ rule: rule.id })} />
              ))}
            </ul>
          )}
        </QueryView>
        {canCreateRules && <Templates onUse={begin} />}
      </div>
      {begun && <RuleDialog key={begun.id} id={begun.id} isNew start={begun.form} onClose={close} />}
      {!begun && opened && canEditRules && (
        <RuleDialog key={opened.id} id={opened.id} start={toRuleForm(ruleOf(opened))} onClose={close} />
      )}
    </AdsPage>
  )
}

type TemplatesProps = { onUse: (form: RuleForm) => void }

function Templates({ onUse }: TemplatesProps) {
  const { t } = useTranslation('ads')
  return (
    <section className="py-8">
      <h2 className="heading text-lg">{t('templates.title', 'Templates')}</h2>
      <ul className="mt-2 divide-y">
        {ruleTemplates.map((template) => (
          <Template key={template.name.key} template={template} onUse={onUse} />
        ))}
      </ul>
    </section>
  )
}

function Template({ template, onUse }: TemplatesProps & { template: RuleTemplate }) {
  const { t } = useTranslation('ads')
  const { create, isPending } = useCreateRule()
  const { name, description } = template
  const words = t(name.key, name.english)
  return (
    <li aria-label={words} className="flex flex-wrap items-center gap-x-3 gap-y-2 py-3 text-sm">
      <span className="min-w-48 flex-1">
        <span className="block font-medium">{words}</span>
        <span className="text-muted-foreground">{t(description.key, description.english)}</span>
      </span>
      <Button size="sm" variant="ghost" onClick={() => onUse(formOfTemplate(template))}>
        {t('templates.use', 'Use')}
      </Button>
      <Button size="sm" loading={isPending} onClick={() => create(formOfTemplate(template))}>
        {t('templates.create', 'Create')}
      </Button>
    </li>
  )
}
