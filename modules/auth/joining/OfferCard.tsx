/*
 * Draws the card that tells somebody which workspace they would join and in what role. The
 * inviter's message and banner are optional and leave no gap when they are missing.
 */
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import type { OfferedWorkspace } from './invitationData'

type Props = {
  workspace: OfferedWorkspace
  role: string
  /** What the inviter wrote. */
  message?: string | null
  /** The picture that came with it. */
  bannerUrl?: string | null
}

/** Where somebody would join, and as what. */
export function OfferCard({ workspace, role, message, bannerUrl }: Props) {
  const { t } = useTranslation('invite')
  // Workspaces make roles of their own, which come by name.
  const standard = normalizeRole(role)
  // Standard roles get a translated label. If normalizeRole finds no match for "Reviewer", there
  // is no label and the card says "Your role: Reviewer", with the name just as it came.
  const label = standard && roleLabels[standard]
  return (
    <section className="rounded-lg border bg-card p-4">
      {bannerUrl && <img src={bannerUrl} alt="" className="mb-4 max-h-48 w-full rounded-md object-cover" />}
      <div className="flex items-center gap-3">
        <AppIconTile name={workspace.name} logoUrl={workspace.logo_url} size={44} />
        <div className="min-w-0">
          <p className="text-base font-semibold wrap-break-word">{inLine(workspace.name)}</p>
          <p className="text-sm text-muted-foreground">
            {t('yourRole', 'Your role: {{role}}', { role: label ? t(label.key, label.english) : role })}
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
