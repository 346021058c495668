import { Smile } from 'lucide-react'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { EmojiChoice } from './EmojiChoice'

/** Gives a sign for a text that people outside read. */
export function EmojiButton({ label, onChoose }: { label: string; onChoose: (sign: string) => void }) {
  return (
    <Popover label={label} side="top" trigger={<IconButton icon={Smile} size="sm" label={label} />}>
      {(close) => (
        <EmojiChoice
          onChoose={(sign) => {
            close()
            onChoose(sign)
          }}
        />
      )}
    </Popover>
  )
}
