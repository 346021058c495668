import { useMutation, useQuery } from '@tanstack/react-query'
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { currencySymbol, earningRuleTriggers, isAutomatic } from './earningRules'
import { earningRulesQuery, type EarningRule } from './loyaltyData'

/** What earns points in a venue. */
export function EarningRules({ venue }: { venue: Venue }) {
  const mayEdit = useStaffRights(venue).may('comp')
  const { t, i18n } = useTranslation('retail')
  const refresh = useTableRefresh()
  const query = useQuery(earningRulesQuery(venue.workspace_id, venue.id))
  const [edited, setEdited] = useState<EarningRule | 'new'>()
  const triggers = earningRuleTriggers(currencySymbol(venue.currency, i18n.language), t)
  // What is given by itself has one rule: two of them would add up.
  const isFree = (trigger: string) => !isAutomatic(trigger) || !query.data?.some((rule) => rule.trigger === trigger)
  const change = useMutation({
    mutationFn: async ({ id, is_active }: { id: string; is_active?: boolean }) => {
      if (is_active === undefined) await deleteRow('epos_earning_rules', id)
      else await changeRow('epos_earning_rules', id, { is_active })
      await refresh('epos_earning_rules')
    },
  })
  return (
    <div className="max-w-form px-4 pt-4 pb-8 md:px-6">
      <p className="text-sm text-muted-foreground">
        {t('rules.text', '100 points pay for {{sum}}', {
          sum: new Intl.NumberFormat(i18n.language, {
            style: 'currency',
            currency: venue.currency,
            maximumFractionDigits: 0,
          }).format(1),
        })}
      </p>
      <QueryView query={query}>
        {(rules) => (
          <ul className="my-3 divide-y border-y">
            {rules.map((rule) => {
              const { id, trigger, name, points, is_active } = rule
              const label = triggers.find(({ value }) => value === trigger)?.label ?? trigger
              return (
                <li key={id} className="flex items-center gap-3 py-3 text-sm">
                  <span className="min-w-0 flex-1">
                    <span className="block font-medium">{name || label}</span>
                    <span className="block text-xs text-muted-foreground">
                      {isAutomatic(trigger)
                        ? t('rules.automatic', 'Given at the counter automatically')
                        : t('rules.offered', 'Offered when you give points')}
                    </span>
                  </span>
                  <span className="tnum">
                    {t('points', '{{count}} points', { count: points, defaultValue_one: '{{count}} point' })}
                  </span>
                  <Switch
                    label={t('rules.active', '{{name}} earns points', { name: name || label })}
                    hideLabel
                    value={is_active}
                    disabled={!mayEdit}
                    onChange={(isOn) => change.mutate({ id, is_active: isOn })}
                  />
                  {mayEdit && (
                    <>
                      <IconButton
                        icon={Pencil}
                        label={t('rules.change', 'Change {{name}}', { name: name || label })}
                        onClick={() => setEdited(rule)}
                      />
                      <IconButton
                        icon={Trash2}
                        label={t('rules.remove', 'Remove {{name}}', { name: name || label })}
                        onClick={() => change.mutate({ id })}
                      />
                    </>
                  )}
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
      {mayEdit && (
        <Button icon={Plus} disabled={!query.data} onClick={() => setEdited('new')}>
          {t('rules.add', 'Add rule')}
        </Button>
      )}
      {edited && (
        <RuleDialog
          venue={venue}
          rule={edited === 'new' ? undefined : edited}
          triggers={triggers.filter(({ value }) => (edited === 'new' ? isFree(value) : value === edited.trigger))}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  )
}

type DialogProps = {
  venue: Venue
  rule: EarningRule | undefined
  triggers: { value: string; label: string }[]
  onClose: () => void
}

/** Adds a rule, or changes how many points one gives. */
function RuleDialog({ venue, rule, triggers, onClose }: DialogProps) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const [id] = useState(() => rule?.id ?? crypto.randomUUID())
  const form = useForm(
    {
      trigger: rule?.trigger ?? triggers[0]?.value ?? 'custom',
      name: rule?.name ?? '',
      points: rule?.points ?? (null as number | null),
    },
    ({ trigger, name, points }) => ({
      points: !points && t('gift.pointless', 'Enter how many points'),
      name: trigger === 'custom' && !name.trim() && t('menu.nameless', 'Enter a name'),
    }),
  )
  const { trigger, name, points } = form.values
  const save = useMutation({
    mutationFn: async () => {
      const fields = { points: points ?? 0, name: name.trim() || null }
      if (rule) await changeRow('epos_earning_rules', id, fields)
      else {
        const row = { id, venue_id: venue.id, workspace_id: venue.workspace_id, trigger, ...fields }
        await backendClient.from('epos_earning_rules').upsert(row, { ignoreDuplicates: true }).throwOnError()
      }
    },
    onSuccess: onClose,
    onSettled: () => refresh('epos_earning_rules'),
  })
  const label = triggers.find(({ value }) => value === trigger)?.label ?? trigger
  return (
    <Dialog
      title={rule ? t('rules.change', 'Change {{name}}', { name: rule.name || label }) : t('rules.new', 'New rule')}
      size="sm"
      onClose={onClose}
      action={{
        label: rule ? t('common:save', 'Save') : t('rules.add', 'Add rule'),
        onClick: () => form.check() && save.mutate(),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4">
        {!rule && (
          <Select label={t('rules.trigger', 'What earns them')} options={triggers} {...form.field('trigger')} />
        )}
        {trigger === 'custom' && <TextField label={t('menu.name', 'Name')} required {...form.field('name')} />}
        <NumberField
          label={t('pointsToUse', 'Points')}
          required
          min={1}
          max={100_000}
          decimals={0}
          {...form.field('points')}
        />
      </div>
    </Dialog>
  )
}
