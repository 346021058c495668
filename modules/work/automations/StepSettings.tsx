import { Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { guardedEntity, scheduledTrigger, type ContextField } from '~/packages/core/automations/catalogueItems'
import type { Case, NodeConfig, WorkflowNode } from '~/packages/core/automations/workflowNode'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { IconButton } from '~/shared/ui/IconButton'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { ActionFields } from './ActionFields'
import { ConditionFields, ValueField } from './ConditionFields'
import { ScheduleFields } from './ScheduleFields'
import { catalogueIcon } from './stepKinds'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'

type Props = {
  node: WorkflowNode
  /** What the trigger hands over. */
  fields: ContextField[]
  /** Whether the step is repeated for each item of a list. */
  isRepeated: boolean
  entity: string | null | undefined
  catalogue: WorkflowCatalogue
  disabled: boolean
  onChange: (node: WorkflowNode) => void
}

/** All that is set for one step. */
export function StepSettings({ node, fields, isRepeated, entity, catalogue, disabled, onChange }: Props) {
  const { t } = useTranslation('automations')
  const { type, category, config } = node
  const set = (next: NodeConfig) => onChange({ ...node, config: next })
  const item = catalogue.find(category)
  const known = isRepeated
    ? [{ key: 'item', label: t('item', 'The item of this round'), type: 'text' }, ...fields]
    : fields

  if (type === 'trigger' || type === 'action') {
    const groups = type === 'trigger' ? catalogue.triggerGroups : catalogue.actionGroups
    const options = groups.flatMap(({ display_name: group, items }) =>
      items
        .filter(({ entity_type }) => type === 'trigger' || !entity_type || entity_type === entity)
        .map(({ item_key, display_name, icon }) => ({
          value: item_key,
          label: display_name,
          icon: catalogueIcon(icon),
          group,
        })),
    )
    return (
      <div className="grid gap-4">
        <Combobox
          required
          disabled={disabled}
          label={type === 'trigger' ? t('when', 'When') : t('do', 'Do')}
          help={item?.description ?? undefined}
          options={options}
          value={category}
          // Titles and the like are kept for the other action.
          onChange={(key) => key && onChange({ ...node, category: key })}
        />
        {type === 'trigger' && item?.entity_type === guardedEntity && (
          <p className="text-sm text-muted-foreground">
            {t('guardText', 'It waits until somebody has approved. Nothing else can follow.')}
          </p>
        )}
        {category === scheduledTrigger && (
          <ScheduleFields
            disabled={disabled}
            schedule={config.schedule ?? {}}
            onChange={(schedule) => set({ ...config, schedule })}
          />
        )}
        {type === 'action' && item && (
          <ActionFields
            // Whoever wants to do what is guarded says the rest.
            settings={(item.params_schema.fields ?? []).filter(
              (field) => entity !== guardedEntity || field.type === 'people',
            )}
            config={config}
            fields={known}
            disabled={disabled}
            onChange={set}
          />
        )}
      </div>
    )
  }
  return (
    <div className="grid gap-4">
      {type === 'condition' && <ConditionFields config={config} fields={known} disabled={disabled} onChange={set} />}
      {type === 'switch' && (
        <>
          <Select
            required
            disabled={disabled}
            label={t('switch.field', 'By the value of')}
            options={known.map(({ key, label }) => ({ value: key, label }))}
            value={config.field}
            onChange={(field) => set({ ...config, field })}
          />
          <CaseFields
            config={config}
            field={known.find(({ key }) => key === config.field)}
            disabled={disabled}
            onChange={set}
          />
        </>
      )}
      {type === 'ai_decision' && (
        <>
          <Textarea
            required
            disabled={disabled}
            label={t('ai.question', 'What AI decides')}
            help={t('ai.questionHelp', 'It reads the record and chooses one of the ways below')}
            value={config.question ?? ''}
            onChange={(question) => set({ ...config, question })}
          />
          <CaseFields config={config} disabled={disabled} onChange={set} />
        </>
      )}
      {type === 'parallel' && <LaneFields config={config} disabled={disabled} onChange={set} />}
      {type === 'loop' && (
        <Select
          required
          disabled={disabled}
          label={t('loop.list', 'For each of')}
          help={t('loop.help', 'The texts of the steps below can include the item of each round')}
          placeholder={
            known.some((field) => field.type === 'array') ? undefined : t('loop.none', 'This trigger brings no list')
          }
          options={known.filter((field) => field.type === 'array').map(({ key, label }) => ({ value: key, label }))}
          value={config.list}
          onChange={(list) => set({ ...config, list })}
        />
      )}
      {type === 'ai_agent' && (
        <>
          <Textarea
            required
            disabled={disabled}
            label={t('ai.goal', 'Goal')}
            value={config.goal ?? ''}
            onChange={(goal) => set({ ...config, goal })}
          />
          <MultiSelect
            required
            disabled={disabled}
            label={t('ai.actions', 'What it may do')}
            options={catalogue.actionGroups.flatMap(({ display_name: group, items }) =>
              items
                // AI chooses no people: what needs them stays with the builder.
                .filter(
                  ({ entity_type, params_schema }) =>
                    (!entity_type || entity_type === entity) &&
                    !params_schema.fields?.some((field) => field.type === 'people' && field.required),
                )
                .map(({ item_key, display_name }) => ({ value: item_key, label: display_name, group })),
            )}
            value={config.allowed_actions ?? []}
            onChange={(allowed_actions) => set({ ...config, allowed_actions })}
          />
        </>
      )}
    </div>
  )
}

type CaseProps = { config: NodeConfig; field?: ContextField; disabled: boolean; onChange: (config: NodeConfig) => void }

function CaseFields({ config, field, disabled, onChange }: CaseProps) {
  const { t } = useTranslation('automations')
  const cases = config.cases ?? []
  const set = (next: Case[]) => onChange({ ...config, cases: next })
  return (
    <fieldset className="grid gap-2">
      <legend className="mb-1.5 text-sm font-medium">{t('ways', 'Ways')}</legend>
      {cases.map((one, index) => (
        <div key={one.id} className="flex items-center gap-1">
          <div className="min-w-0 flex-1">
            {field ? (
              <ValueField
                field={field}
                disabled={disabled}
                value={one.value}
                onChange={(value) => set(cases.with(index, { ...one, value }))}
              />
            ) : (
              <TextField
                hideLabel
                disabled={disabled}
                label={t('way', 'Way {{number}}', { number: index + 1 })}
                placeholder={t('way', 'Way {{number}}', { number: index + 1 })}
                value={one.value}
                onChange={(value) => set(cases.with(index, { ...one, value }))}
              />
            )}
          </div>
          {cases.length > 1 && !disabled && (
            <IconButton
              icon={Trash2}
              label={t('removeWay', 'Remove way {{number}}', { number: index + 1 })}
              onClick={() => set(cases.toSpliced(index, 1))}
            />
          )}
        </div>
      ))}
      {!disabled && (
        <div>
          <Button
            size="sm"
            icon={Plus}
            onClick={() => set([...cases, { id: crypto.randomUUID(), value: '', lanes: [] }])}
          >
            {t('addWay', 'Add way')}
          </Button>
        </div>
      )}
    </fieldset>
  )
}

function LaneFields({ config, disabled, onChange }: CaseProps) {
  const { t } = useTranslation('automations')
  const lanes = config.lanes ?? []
  const last = lanes.at(-1)
  return (
    <div className="grid gap-3">
      <p className="text-sm text-muted-foreground">
        {t('parallel.text', 'These ways run at the same time. What follows begins once all are done.')}
      </p>
      {!disabled && (
        <div className="flex gap-2">
          <Button size="sm" icon={Plus} onClick={() => onChange({ ...config, lanes: [...lanes, []] })}>
            {t('addWay', 'Add way')}
          </Button>
          {lanes.length > 2 && last?.length === 0 && (
            <Button size="sm" icon={Trash2} onClick={() => onChange({ ...config, lanes: lanes.slice(0, -1) })}>
              {t('removeLastWay', 'Remove the last one')}
            </Button>
          )}
        </div>
      )}
    </div>
  )
}
