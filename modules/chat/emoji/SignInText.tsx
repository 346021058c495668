import type { ComponentProps, ReactNode } from 'react'
import { commonEmojis, isSameSign, loadEmojis, useEmojis } from '~/modules/chat/composer/emojis'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Popover } from '~/shared/ui/Popover'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useCustomEmojis } from './customEmojis'
import { EmojiImage } from './EmojiImage'

const one = String.raw`(?:\p{Emoji_Presentation}|\p{Extended_Pictographic}\uFE0F)\p{Emoji_Modifier}?`
const signs = new RegExp(
  `(\\p{Regional_Indicator}{2}|${one}(?:\\u200D\\p{Extended_Pictographic}\\uFE0F?\\p{Emoji_Modifier}?)*)`,
  'u',
)

/** A text with its signs: each says what it is called, and is seen large when it is pressed. */
export const withSigns = (text: string): ReactNode =>
  signs.test(text)
    ? text.split(signs).map((part, index) => (index % 2 ? <SignInText key={index} sign={part} /> : part))
    : text

function SignInText({ sign }: { sign: string }) {
  const name = useEmojis().find((emoji) =>
    [emoji.sign, ...(emoji.skins ?? [])].some((form) => isSameSign(form, sign)),
  )?.name
  return (
    <Large name={name ?? sign} large={<span className="text-[72px] leading-none">{sign}</span>}>
      {sign}
    </Large>
  )
}

/** The same by its name, the workspace's own before others. A name that nothing has stays the text that it is. */
export function NamedSign({ name }: { name: string }) {
  const emoji = useCustomEmojis().find((own) => own.name === name)
  const common = commonEmojis.find(({ words }) => words.split(' ').includes(name))
  if (!emoji) return common ? <SignInText sign={common.sign} /> : `:${name}:`
  const picture = <EmojiImage src={emoji.image_url} alt={`:${name}:`} />
  return (
    <Large name={`:${name}:`} large={<span className="text-[72px] leading-none">{picture}</span>}>
      {picture}
    </Large>
  )
}

function Large({ name, large, children }: { name: string; large: ReactNode; children: ReactNode }) {
  return (
    <Popover label={name} side="top" trigger={<SignButton name={name}>{children}</SignButton>}>
      <p className="grid justify-items-center gap-2 p-2 text-center text-sm">
        {large}
        {name}
      </p>
    </Popover>
  )
}

/** Its name is fetched once somebody points at it. */
function SignButton({ name, onPointerEnter, ...button }: ComponentProps<'button'> & { name: string }) {
  const { i18n } = useTranslation('chat')
  return (
    <Tooltip text={name}>
      <button
        type="button"
        {...button}
        onPointerEnter={(event) => {
          loadEmojis(i18n.language)
          onPointerEnter?.(event)
        }}
        className="rounded-xs select-text"
      />
    </Tooltip>
  )
}
