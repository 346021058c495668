import { Tooltip } from '~/shared/ui/Tooltip'
import { commonEmojis } from '~/modules/chat/composer/emojis'
import { useCustomEmojis } from './customEmojis'
import { EmojiImage } from './EmojiImage'

/** A sign by its name, the workspace's own before others. A name that nothing has stays the text that it is. */
export function CustomEmojiMark({ name }: { name: string }) {
  const emoji = useCustomEmojis().find((one) => one.name === name)
  if (!emoji) return commonEmojis.find(({ words }) => words.split(' ').includes(name))?.sign ?? `:${name}:`
  return (
    <Tooltip text={`:${name}:`}>
      <span>
        <EmojiImage src={emoji.image_url} alt={`:${name}:`} />
      </span>
    </Tooltip>
  )
}

/** What stands in a reaction: a sign of the alphabet, or one of the workspace by its name. */
export const ReactionSign = ({ emoji }: { emoji: string }) => {
  const [, name] = /^:([a-z0-9_+-]+):$/.exec(emoji) ?? []
  return name ? <CustomEmojiMark name={name} /> : emoji
}
