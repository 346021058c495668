import { writePercent } from '~/packages/core/languages/writePercent'
import { Clock, CloudOff, Repeat, ShieldAlert, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Progress } from '~/shared/ui/Progress'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import type { DecryptedItem } from '~/modules/legal/vault/items/useDecryptedVaultItems'
import type { HealthReport } from '~/modules/legal/vault/tools/vaultHealthReport'
import { useLeaks } from './useVaultHealth'
import { VaultHealthCard } from './VaultHealthCard'

type Props = { items: DecryptedItem[]; report: HealthReport; names: ReadonlyMap<string, string> }

/** Which passwords of a collection should be changed. */
export function HealthView({ items, report, names }: Props) {
  const { t, i18n } = useTranslation('passwords')
  const leaks = useLeaks(items)
  const { weak, reused, old, score, totalWithPassword } = report
  const found = typeof leaks === 'object' ? leaks : undefined
  return (
    <ScrollRegion>
      <div className="pt-4">
        <FigureStrip
          figures={[
            { label: t('health.score', 'Without problems'), value: writePercent(score, i18n.language) },
            { label: t('health.total', 'Passwords'), value: totalWithPassword.toLocaleString(i18n.language) },
          ]}
        />
      </div>
      <div className="grid gap-4 px-4 pb-8 sm:grid-cols-2 md:px-6 xl:grid-cols-4">
        <VaultHealthCard icon={TriangleAlert} title={t('health.weak', 'Weak')} ids={weak} names={names} tone="red" />
        <VaultHealthCard
          icon={Repeat}
          title={t('health.reused', 'Used several times')}
          ids={reused}
          names={names}
          tone="amber"
        />
        <VaultHealthCard
          icon={Clock}
          title={t('health.old', 'Older than a year')}
          ids={old}
          names={names}
          tone="neutral"
        />
        {found && (
          <VaultHealthCard
            icon={ShieldAlert}
            title={t('health.leaked', 'Known from leaks')}
            ids={found.leaked}
            names={names}
            tone="red"
          />
        )}
        {leaks === 'checking' && (
          <div className="grid content-start gap-3 rounded-lg border bg-card p-4 text-sm text-muted-foreground">
            {t('health.checking', 'Looking for leaks')}
            <Progress label={t('health.checking', 'Looking for leaks')} />
          </div>
        )}
      </div>
      {leaks === 'not connected' && (
        <p className="flex items-center gap-2 px-4 pb-8 text-sm text-muted-foreground md:px-6">
          <CloudOff size={16} aria-hidden />
          {t(
            'health.notConnected',
            'Leaks are not checked: this server is not connected to a service that knows them.',
          )}
        </p>
      )}
      {found && found.unchecked.length > 0 && (
        <p role="alert" className="flex items-center gap-2 px-4 pb-8 text-sm text-muted-foreground md:px-6">
          <CloudOff size={16} className="shrink-0" aria-hidden />
          {t('health.unchecked', {
            count: found.unchecked.length,
            defaultValue_one: '{{count}} not checked, as the service did not answer',
            defaultValue_other: '{{count}} not checked, as the service did not answer',
          })}
        </p>
      )}
    </ScrollRegion>
  )
}
