/*
 * Shows a rule with its state, its wording and its latest runs, and offers the controls the person
 * is allowed to use. The stored row is converted once and then put into three lines: when it acts,
 * what it does and the rest. The switch and the simulation entry share one mutation, and each run
 * is drawn with its own outcome, amounts and problem.
 */
import { arrow } from '~/packages/core/languages/arrow'
import { ArrowRight, FlaskConical, Pencil, Play, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import type { Tone } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'
import { adAddress, formatAdMoney } from '~/modules/marketing/ads/ads'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { ruleOf, type ListedRule, type RuleRun } from './rulesData'
import { useChangeRule, useDeleteRule } from './useRuleChanges'
import { useRuleWords } from './useRuleWords'

/** A rule in three lines, with what it did last. */
export function RuleRow({ rule, onEdit }: { rule: ListedRule; onEdit: () => void }) {
  const { t } = useTranslation('ads')
  // Each right opens its own control. Deleting needs two of them, because its entry sits in the
  // menu that only people who may edit can see. Without the right to switch, an inactive rule gets
  // an "Off" badge and an active one gets no badge for it.
  const { canEditRules, canEnableRules, canDeleteRules } = useAdPermissions()
  const { whenOf, thenOf, restOf } = useRuleWords()
  // Shared by the switch and the simulation entry, so the switch is also locked while a change of
  // simulation is being saved.
  const change = useChangeRule()
  const remove = useDeleteRule()
  const { id, name, is_active: isActive, is_simulation: isSimulation, runs } = rule
  // The three wording functions read this converted form and not the stored row.
  const read = ruleOf(rule)
  return (
    <li className="py-4 text-sm" aria-label={name}>
      <div className="flex items-center gap-2">
        <h2 className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1 font-semibold">
          {name}
          <NetworkBadge rule={rule} />
          {isSimulation && (
            <StatusBadge
              status="simulation"
              label={t('rules.simulation', 'Simulation')}
              variant="neutral"
              icon={FlaskConical}
            />
          )}
        </h2>
        {canEnableRules ? (
          <Switch
            hideLabel
            label={t('rules.on', '{{name}} is on', { name })}
            value={isActive}
            disabled={change.isPending}
            onChange={(is_active) => change.mutate({ id, is_active })}
          />
        ) : (
          !isActive && <StatusBadge status="off" label={t('rules.off', 'Off')} variant="neutral" />
        )}
        {canEditRules && (
          <MoreMenu
            name={name}
            size="sm"
            entries={[
              { label: t('edit', 'Edit'), icon: Pencil, onSelect: onEdit },
              {
                label: isSimulation ? t('rules.real', 'Let it act') : t('rules.simulate', 'Only simulate'),
                icon: isSimulation ? Play : FlaskConical,
                // Sends the opposite of the value now shown, together with the id only, so the
                // other fields of the rule are not part of the request.
                onSelect: () => change.mutate({ id, is_simulation: !isSimulation }),
              },
              canDeleteRules && 'line',
              canDeleteRules && {
                label: t('delete', 'Delete'),
                icon: Trash2,
                danger: true,
                // Takes the whole rule, where a change needs just the id and the new value. `void`
                // drops the result, since the menu does not wait for it.
                onSelect: () => void remove(rule),
              },
            ]}
          />
        )}
      </div>
      <p className="mt-1">{whenOf(read)}</p>
      <p className="flex items-center gap-1.5">
        <ArrowRight size={14} aria-hidden className="shrink-0 text-muted-foreground rtl:-scale-x-100" />
        {thenOf(read)}
      </p>
      <p className="text-muted-foreground">{restOf(read)}</p>
      {runs.length > 0 ? (
        <ul className="mt-3 grid gap-2 border-s-2 ps-3">
          {runs.map((run) => (
            <Run key={run.id} run={run} />
          ))}
        </ul>
      ) : (
        <p className="mt-2 text-xs text-subtle-foreground">{t('rules.idle', 'No campaign has met it yet')}</p>
      )}
    </li>
  )
}

/**
 * The tag names the network and, if known, the account, while the tooltip spells out whether the
 * rule covers one account or all.
 */
function NetworkBadge({ rule: { platform, account, account_id } }: { rule: ListedRule }) {
  const { t } = useTranslation('ads')
  // An account without a name is shown by its account id. Without an account this stays undefined.
  const name = account ? (account.account_name ?? account.account_id) : undefined
  // Raises only the first letter, so 'google' becomes 'Google'. A missing platform stays falsy and
  // leads to "All Platforms" below.
  const network = platform && platform.slice(0, 1).toUpperCase() + platform.slice(1)
  const tip =
    account_id && name ? t('rules.account', 'Account: {{name}}', { name }) : t('rules.allAccounts', 'All accounts')
  // Filtering drops a missing name together with its separator: 'Google' and 'Shop' give 'Google •
  // Shop', and 'Google' alone stays 'Google'. Without a network the account appears in the tooltip
  // only.
  return (
    <Tooltip text={tip}>
      <span className="inline-flex min-w-0">
        <Tag>{network ? [network, name].filter(Boolean).join(' • ') : t('i18n.allPlatforms', 'All Platforms')}</Tag>
      </span>
    </Tooltip>
  )
}

/**
 * Outcomes not listed, such as 'dismissed' and 'begun', fall back to the neutral tone where the
 * badge is drawn.
 */
const outcomeTones: Record<string, Tone> = { simulated: 'neutral', waiting: 'amber', done: 'green', refused: 'red' }

/**
 * One campaign the rule has acted on. The name links to the campaign only if the run has a
 * campaign id, otherwise it is plain text.
 */
function Run({ run }: { run: RuleRun }) {
  const { t } = useTranslation('ads')
  const { actions, figuresOf } = useRuleWords()
  const { campaign_id, campaign_name: name, outcome, action_type, old_amount, new_amount, created_at } = run
  const problem = useStoredRefusal(run.problem)
  // Read from the figures kept with the run, so the amounts do not depend on a campaign being at
  // hand. An empty text becomes undefined before it reaches the money format.
  const currency = jsonText(jsonObject(run.figures).currency) || undefined
  // 'begun' reads as "Not known", so a run that has only started is not presented as done or
  // refused.
  const outcomes: Record<string, string> = {
    simulated: t('rules.outcome.simulated', 'Only simulated'),
    waiting: t('rules.outcome.waiting', 'Waits under Review'),
    done: t('rules.outcome.done', 'Done'),
    dismissed: t('rules.outcome.dismissed', 'Dismissed'),
    refused: t('outcome.refused', 'Not done'),
    begun: t('uncertain', 'Not known'),
  }
  // Searches the entries instead of indexing, so a type that is not among the actions simply gives
  // undefined and no action text is shown.
  const action = Object.entries(actions).find(([value]) => value === action_type)?.[1]
  // The amounts appear only if both are there. They follow the action after a colon, as in ":
  // €30.00 → €36.00", and the figures come after the dot in either case.
  return (
    <li className="text-xs">
      <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
        {campaign_id ? (
          <Link to={adAddress(campaign_id)} className="touch-target relative font-medium hover:underline">
            {name}
          </Link>
        ) : (
          <span className="font-medium">{name}</span>
        )}
        <StatusBadge status={outcome} label={outcomes[outcome]} variant={outcomeTones[outcome] ?? 'neutral'} />
        <span className="text-subtle-foreground">
          <Moment value={created_at} />
        </span>
      </span>
      <span className="tnum mt-0.5 block text-muted-foreground">
        {action}
        {old_amount !== null &&
          new_amount !== null &&
          `: ${formatAdMoney(old_amount, { currency })} ${arrow()} ${formatAdMoney(new_amount, { currency })}`}
        {' · '}
        {figuresOf(run)}
      </span>
      {problem && <span className="mt-0.5 block text-red-text">{problem}</span>}
    </li>
  )
}
