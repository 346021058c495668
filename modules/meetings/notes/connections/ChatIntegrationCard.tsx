import { Check } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useNavigate } from 'react-router'
import { notesSettingsAddress } from '~/modules/meetings/notes/NotesPage'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

const PostNoteDialog = lazyPart(() =>
  import('~/modules/meetings/notes/sharing/PostNoteDialog').then((file) => file.PostNoteDialog),
)

/** The chat of the workspace. `embedded` leaves out the frame. */
export function ChatIntegrationCard({ embedded = false }: { embedded?: boolean }) {
  const { t } = useTranslation('notes')
  const navigate = useNavigate()
  const [isPosting, setPosting] = useState(false)
  return (
    <div className={embedded ? 'mt-2' : 'rounded-lg border bg-card p-4'}>
      <p className="flex items-start gap-2 text-sm text-muted-foreground">
        <Check size={16} className="mt-0.5 shrink-0 text-green-text" aria-hidden />
        {t(
          'chat.ready',
          "Zorvex Chat is part of your workspace — you're signed in and ready to go. Use the share action on any meeting note to post it into a channel or DM.",
        )}
      </p>
      <div className="mt-3 flex flex-wrap gap-2">
        <Button onClick={() => setPosting(true)}>{t('post.title', 'Post a note')}</Button>
        <Button variant="ghost" onClick={() => void navigate('/chat')}>
          {t('chat.open', 'Open Chat')}
        </Button>
        <Button variant="ghost" onClick={() => void navigate(notesSettingsAddress)}>
          {t('chat.configure', 'Configure share defaults')}
        </Button>
      </div>
      {isPosting && (
        <Suspense fallback={null}>
          <PostNoteDialog onClose={() => setPosting(false)} />
        </Suspense>
      )}
    </div>
  )
}
