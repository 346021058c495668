import { Settings2 } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Avatar } from '~/shared/ui/Avatar'
import type { People } from '~/modules/chat/channels/channel'

const ChatPreferencesSheet = lazyPart(() => import('./ChatPreferencesSheet').then((file) => file.ChatPreferencesSheet))

/** The person's own picture at the foot of the list, and behind it how they like the chat. */
export function PreferencesButton({ people }: { people: People }) {
  const { t } = useTranslation('chat')
  const own = people.get(useUserId())
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <button
        type="button"
        onClick={() => setOpen(true)}
        className="mx-2 mb-1 flex h-9 shrink-0 items-center gap-2.5 rounded-md px-2 text-start text-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:h-11"
      >
        <Avatar name={own?.display_name ?? ''} url={own?.avatar_url} size={20} />
        <span className="flex-1 truncate">{t('preferences.title', 'Chat preferences')}</span>
        <Settings2 size={16} aria-hidden />
      </button>
      {isOpen && (
        <Suspense fallback={null}>
          <ChatPreferencesSheet onClose={() => setOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
