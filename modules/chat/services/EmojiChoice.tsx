import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'

const EmojiPicker = lazyPart(() => import('~/modules/chat/composer/EmojiPicker').then((file) => file.EmojiPicker))

/** Signs that are known everywhere, to choose from. */
export function EmojiChoice({ onChoose }: { onChoose: (sign: string) => void }) {
  return (
    <Suspense fallback={<div className="h-64" />}>
      <EmojiPicker isForOutside onChoose={onChoose} />
    </Suspense>
  )
}
