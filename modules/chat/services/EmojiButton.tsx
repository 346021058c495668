import { Smile } from 'lucide-react'
import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'

const EmojiPicker = lazyPart(() => import('~/modules/chat/composer/EmojiPicker').then((file) => file.EmojiPicker))

/** Gives a sign for a text that people outside read. */
export function EmojiButton({ label, onChoose }: { label: string; onChoose: (sign: string) => void }) {
  return (
    <Popover label={label} side="top" trigger={<IconButton icon={Smile} size="sm" label={label} />}>
      {(close) => (
        <Suspense fallback={<div className="h-64" />}>
          <EmojiPicker
            isForOutside
            onChoose={(sign) => {
              close()
              onChoose(sign)
            }}
          />
        </Suspense>
      )}
    </Popover>
  )
}
