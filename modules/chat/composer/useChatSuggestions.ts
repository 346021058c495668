import { useMemo } from 'react'
import { useTranslation } from 'react-i18next'
import type { SuggestionSource } from '~/shared/writing/suggestions/CaretSuggestions'
import type { ChatChannel, People } from '~/modules/chat/channels/channel'
import { emojis } from './emojis'

/** What commands write, with the caret between both parts. */
export const commands: Record<string, [before: string, after: string]> = {
  code: ['```\n', '\n```'],
  quote: ['> ', ''],
  list: ['- ', ''],
  numbers: ['1. ', ''],
  heading: ['## ', ''],
}

/** People after "@", channels after "#", emoji after ":" and commands after "/". */
export function useChatSuggestions(people: People, channels: ChatChannel[], isDirect: boolean): SuggestionSource[] {
  const { t } = useTranslation('chat')
  return useMemo(() => {
    const everyone = [
      { value: 'channel', label: 'channel', note: t('everyoneHere', 'Everyone in this channel') },
      { value: 'here', label: 'here', note: t('everyoneOnline', 'Everyone who is here now') },
    ]
    const persons = [...people.values()].map(({ user_id, display_name, avatar_url }) => ({
      value: user_id,
      label: display_name,
      face: { url: avatar_url },
    }))
    return [
      { sign: '@', label: t('people', 'People'), options: isDirect ? persons : [...persons, ...everyone] },
      {
        sign: '#',
        label: t('channels', 'Channels'),
        options: channels.flatMap(({ id, name, type }) =>
          type === 'direct' || !name ? [] : [{ value: id, label: name }],
        ),
      },
      {
        sign: ':',
        label: t('emoji', 'Emoji'),
        options: emojis.map(({ sign, words }) => ({ value: sign, label: words, mark: sign })),
      },
      {
        sign: '/',
        label: t('commands', 'Commands'),
        options: [
          { value: 'code', label: t('commandCode', 'Code') },
          { value: 'quote', label: t('commandQuote', 'Quote') },
          { value: 'list', label: t('commandList', 'List') },
          { value: 'numbers', label: t('commandNumbers', 'Numbered list') },
          { value: 'heading', label: t('commandHeading', 'Heading') },
        ],
      },
    ]
  }, [people, channels, isDirect, t])
}
