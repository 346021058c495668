import { GitFork } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import type { DocumentSession } from './documentSession'
import { useKeepAsCopy } from './useKeepAsCopy'

export type NewerVersion = {
  /** Opens the document anew, as it is stored now. */
  onLoad: () => void
  /**
   * Keeps the work as a document of its own, and answers where that opens. Repeated with the same id it makes no second one.
   * Missing where the person has no place for documents.
   */
  keepAsCopy?: (id: string) => Promise<string>
  /** What to call the document: "This project has been saved somewhere else." */
  words?: { changed: string; unchanged: string }
}

type Props = NewerVersion & { session: Pick<DocumentSession<never>, 'persistence' | 'discard'> }

/** The document was saved elsewhere meanwhile: nothing is overwritten, and nothing is lost. */
export function OutdatedBanner({ session, onLoad, keepAsCopy, words }: Props) {
  const { t } = useTranslation('editor')
  const { isDirty } = useObservable(session.persistence.state)
  const keep = useKeepAsCopy(session, keepAsCopy)
  const load = () => {
    session.discard()
    onLoad()
  }
  return (
    <div
      role="alert"
      className="flex min-h-11 shrink-0 flex-wrap items-center gap-2 border-b bg-amber-soft px-4 py-1.5 text-sm text-amber-text"
    >
      <GitFork size={16} className="shrink-0" aria-hidden />
      <span className="min-w-48 flex-1">
        {isDirty
          ? (words?.changed ??
            t('outdated.project', 'This project has been saved somewhere else. Your changes here are not saved.'))
          : (words?.unchanged ?? t('outdated.cleanProject', 'This project has been saved somewhere else.'))}
      </span>
      <Button size="sm" variant="secondary" onClick={load} disabled={keep.isPending}>
        {t('outdated.load', 'Load the latest version')}
      </Button>
      {isDirty && keepAsCopy && (
        <Button size="sm" loading={keep.isPending} onClick={() => keep.mutate()}>
          {t('outdated.keep', 'Keep mine as a copy')}
        </Button>
      )}
    </div>
  )
}
