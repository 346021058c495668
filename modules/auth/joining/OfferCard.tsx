import { useTranslation } from 'react-i18next'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import type { OfferedWorkspace } from './invitationData'

type Props = {
  workspace: OfferedWorkspace
  role: string
  /** What the inviter wrote. */
  message?: string | null
}

/** Where somebody would join, and as what. */
export function OfferCard({ workspace, role, message }: Props) {
  const { t } = useTranslation('invite')
  const label = roleLabels[normalizeRole(role) ?? 'viewer']
  return (
    <section className="rounded-lg border bg-card p-4">
      <div className="flex items-center gap-3">
        <AppIconTile name={workspace.name} logoUrl={workspace.logo_url} size={44} />
        <div className="min-w-0">
          <p className="text-base font-semibold wrap-break-word">{workspace.name}</p>
          <p className="text-sm text-muted-foreground">
            {t('yourRole', 'Your role: {{role}}', { role: t(label.key, label.english) })}
          </p>
        </div>
      </div>
      {message && (
        <blockquote className="mt-3 border-t pt-3 text-base whitespace-pre-line text-muted-foreground">
          {message}
        </blockquote>
      )}
    </section>
  )
}
