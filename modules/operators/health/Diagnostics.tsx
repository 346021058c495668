/*
 * Runs the platform-diagnostics function on request and lists the result of each check. A click
 * starts the mutation, and its answer in run.data feeds both the time beside the button and the
 * list below. Each result's name is looked up in two tables, one for its words and one for the
 * page where it is looked after. The link appears only if the operator may open that page's area.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { text, type Text } from '~/packages/core/text'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { Moment } from '~/shared/ui/Moment'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/**
 * Keyed by the check names that the function returns. Hooks can't run at module level, so each
 * entry holds a key and its English words, and t translates them while rendering. A check without
 * an entry appears under its raw name.
 */
const names: Record<string, Text> = {
  database: text('rollout:diagnostics.database', 'Database answers, in milliseconds'),
  storage: text('rollout:diagnostics.storage', 'Space for files'),
  jobs: text('rollout:diagnostics.jobs', 'Jobs that were given up'),
  late: text('rollout:diagnostics.late', 'Jobs that are late'),
  functions: text('rollout:diagnostics.functions', 'Functions that fail'),
  risks: text('rollout:diagnostics.risks', 'Open risks'),
  mail: text('rollout:diagnostics.mail', 'Email leaves the server'),
  ai: text('rollout:diagnostics.ai', 'An AI provider is connected'),
}

/** Where each of them is looked after, and which area of the console that is. */
const places: Record<string, [href: string, area: string] | undefined> = {
  storage: ['/super-admin/health?tab=limits', 'health'],
  jobs: ['/super-admin/health?tab=jobs', 'health'],
  late: ['/super-admin/health?tab=jobs', 'health'],
  functions: ['/super-admin/functions', 'functions'],
  risks: ['/super-admin/functions?tab=risks', 'functions'],
  mail: ['/super-admin/credentials', 'credentials'],
  ai: ['/super-admin/credentials', 'credentials'],
}

/** Tries what the platform stands on. */
export function Diagnostics() {
  const { t, i18n } = useTranslation('rollout')
  // A mutation and not a query, so nothing runs merely because the tab opens. A new run starts
  // without data, so the former results disappear until the answer arrives.
  const run = useMutation({
    mutationFn: () => callFunction('platform-diagnostics', { run_type: 'full' }),
    meta: { failureTitle: t('diagnostics.failed', 'Failed to run diagnostics') },
  })
  const areas = useOperatorAreas()
  // The const assertion keeps each variant a literal such as 'green' instead of a plain string, so
  // it still fits the variants that StatusBadge accepts.
  const badges = {
    pass: { variant: 'green', label: t('diagnostics.pass', 'Good') },
    warning: { variant: 'amber', label: t('diagnostics.warning', 'Look at it') },
    fail: { variant: 'red', label: t('diagnostics.fail', 'Fails') },
  } as const
  return (
    <div className="max-w-page px-4 py-4 md:px-6">
      <div className="flex items-center gap-3">
        <Button variant="primary" loading={run.isPending} onClick={() => run.mutate()}>
          {t('diagnostics.run', 'Run diagnostics')}
        </Button>
        {run.data && (
          <span className="text-sm text-muted-foreground">
            <Moment value={run.data.ran_at} />
          </span>
        )}
      </div>
      {run.data && (
        <ul className="mt-4 divide-y border-y text-sm">
          {run.data.results.map(({ name, status, value, message }) => {
            const label = names[name]
            const words = label ? t(label.key, label.english) : name
            // Without an entry, as for 'database', the empty list leaves href undefined and area
            // ''. The check is then shown as plain words.
            const [href, area = ''] = places[name] ?? []
            // Links in the 'health' area skip the rights check, as they lead to other tabs of the
            // screen that shows this view. Others ask opensArea: 'mail' is a link only with the
            // 'credentials' area.
            const isOpen = href && (area === 'health' || opensArea(areas, area))
            return (
              <li key={name} className="flex flex-wrap items-center gap-3 py-2.5">
                <span className="min-w-0 flex-1">
                  {isOpen ? (
                    <TextLink isPlain isStrong to={href}>
                      {words}
                    </TextLink>
                  ) : (
                    words
                  )}
                  {message && <span className="block text-xs text-red-text">{message}</span>}
                </span>
                {value !== undefined && <span className="tnum">{value.toLocaleString(i18n.language)}</span>}
                <StatusBadge status={status} {...badges[status]} />
              </li>
            )
          })}
        </ul>
      )}
    </div>
  )
}
