/*
 * Joins those at work on a document for as long as it is mounted, and turns the first meeting into
 * a notice that can be dismissed. What is heard lands in local state, which picks the wording.
 * Continuing in a copy goes through the same hook as in the banner for outdated documents.
 */
import { Users, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { awaitCompany } from '~/shared/editor/together/awaitCompany'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { DocumentSession } from './documentSession'
import { useKeepAsCopy } from './useKeepAsCopy'

type Props = {
  documentId: string
  session: Pick<DocumentSession<never>, 'persistence' | 'discard'>
  keepAsCopy?: (id: string) => Promise<string>
  /** Something else has to be told first. */
  isQuiet: boolean
}

/**
 * Somebody is at work here already, and only one of both could save: told once, before the person has changed anything. Others hear
 * of them by it, too.
 */
export function CompanyBanner({ documentId, session, keepAsCopy, isQuiet }: Props) {
  const { t } = useTranslation('editor')
  const userId = useUserId()
  const [company, setCompany] = useState<'colleague' | 'oneself'>()
  const keep = useKeepAsCopy(session, keepAsCopy)
  const { state } = session.persistence
  useEffect(() => {
    const meet = (_: unknown, people: string[] = []) => {
      // Read at the moment of the meeting, not when the effect ran: once there has been a change,
      // a meeting leaves the notice as it is.
      if (state.get().lastChangedAt) return
      // One foreign id is enough for `colleague`. A list with only this person's id, or no list at
      // all, means another window of their own.
      setCompany(people.some((one) => one !== userId) ? 'colleague' : 'oneself')
    }
    const leave = awaitCompany(documentId, meet, () => undefined, userId)
    return () => void leave()
  }, [documentId, state, userId])
  // Being quiet hides the notice but keeps `company` and the effect alive, so it appears once the
  // other banner is gone. The hooks above have to run before this return.
  if (!company || isQuiet) return null
  return (
    <output className="flex min-h-11 shrink-0 items-center gap-2 border-b bg-amber-soft py-1.5 ps-4 pe-2 text-sm text-amber-text">
      <Users size={16} className="shrink-0" aria-hidden />
      <span className="flex min-w-0 flex-1 flex-wrap items-center gap-2">
        <span className="min-w-48 flex-1">
          {company === 'colleague'
            ? t('company.colleague', 'A colleague is working here, too. Only one of you can save changes.')
            : t('company.oneself', 'You have this open in another window, too. Only one of them can save changes.')}
        </span>
        {keepAsCopy && (
          <Button size="sm" loading={keep.isPending} onClick={() => keep.mutate()}>
            {t('company.copy', 'Continue in a copy')}
          </Button>
        )}
      </span>
      <IconButton
        size="sm"
        icon={X}
        label={t('canvas.recovery.dismiss', 'Dismiss')}
        onClick={() => setCompany(undefined)}
      />
    </output>
  )
}
