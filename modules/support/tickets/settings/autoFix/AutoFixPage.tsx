import { BellRing, KeyRound, Wrench, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AutoFixAuditLog } from './AutoFixAuditLog'
import { CiraloSettingsCard } from './CiraloSettingsCard'
import { ResolveNotificationCard } from './ResolveNotificationCard'

/** The service that fixes the errors which tickets report. */
export function AutoFixPage() {
  const { t } = useTranslation('support')
  return (
    <>
      <div className="mb-8 grid gap-3 sm:grid-cols-3">
        <InfoTile
          icon={KeyRound}
          title={t('autoFix.tile.connect', 'Connect')}
          body={t('autoFix.tile.connectText', 'Give Ciralo the project in which it may work')}
        />
        <InfoTile
          icon={Wrench}
          title={t('autoFix.tile.handOver', 'Hand over')}
          body={t('autoFix.tile.handOverText', 'Open a ticket that reports an error, and choose Fix with Ciralo')}
        />
        <InfoTile
          icon={BellRing}
          title={t('autoFix.tile.tell', 'Customers are told')}
          body={t('autoFix.tile.tellText', 'With the release the ticket is resolved')}
        />
      </div>
      <CiraloSettingsCard />
      <ResolveNotificationCard />
      <AutoFixAuditLog />
    </>
  )
}

function InfoTile({ icon: Icon, title, body }: { icon: LucideIcon; title: string; body: string }) {
  return (
    <p className="flex gap-3 rounded-lg border bg-card p-3 text-sm">
      <Icon size={16} className="mt-0.5 shrink-0 text-muted-foreground" aria-hidden />
      <span>
        <span className="block font-medium">{title}</span>
        <span className="block text-xs text-muted-foreground">{body}</span>
      </span>
    </p>
  )
}
