import { useMutation } from '@tanstack/react-query'
import { GitFork } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { useObservable } from '~/modules/canvas/document/observable'
import { saveAsCopy } from '~/modules/canvas/saving/designSaving'
import type { Design } from '~/modules/create/services/store/design'
import { Button } from '~/shared/ui/Button'
import type { EditingSession } from './editingSession'

type Props = {
  session: EditingSession
  design: Design
  /** Whether the person has a place for designs of their own. */
  canKeep: boolean
  onLoad: () => void
}

/** The design was saved elsewhere meanwhile: nothing is overwritten, and nothing is lost. */
export function OutdatedBanner({ session, design, canKeep, onLoad }: Props) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const { isDirty } = useObservable(session.editor.design.persistence.state)
  const [id] = useState(() => crypto.randomUUID())
  const keep = useMutation({
    mutationFn: () => {
      const name = t('outdated.copyName', '{{name}}, my version', { name: design.name })
      return saveAsCopy({ id, name, design, open: session.editor.design })
    },
    meta: { failureTitle: t('outdated.copyFailed', 'The copy could not be made') },
    onSuccess: async () => {
      session.discard()
      await navigate(`/create/editor?design=${id}`)
    },
  })
  return (
    <div
      role="alert"
      className="flex min-h-11 shrink-0 flex-wrap items-center gap-2 border-b bg-amber-soft px-4 py-1.5 text-sm text-amber-text"
    >
      <GitFork size={16} className="shrink-0" aria-hidden />
      <span className="min-w-48 flex-1">
        {isDirty
          ? t('outdated.text', 'This design was saved elsewhere meanwhile. Your changes here are not saved.')
          : t('outdated.clean', 'This design was saved elsewhere meanwhile.')}
      </span>
      <Button size="sm" variant="secondary" onClick={onLoad} disabled={keep.isPending}>
        {t('outdated.load', 'Load the newer version')}
      </Button>
      {isDirty && canKeep && (
        <Button size="sm" loading={keep.isPending} onClick={() => keep.mutate()}>
          {t('outdated.keep', 'Keep mine as a copy')}
        </Button>
      )}
    </div>
  )
}
