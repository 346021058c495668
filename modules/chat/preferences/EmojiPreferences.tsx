import { comma } from '~/packages/core/languages/comma'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { Problem } from '~/shared/ui/Problem'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import {
  addEmojis,
  type CustomEmoji,
  customEmojisQuery,
  removeEmoji,
  removePack,
} from '~/modules/chat/emoji/customEmojis'
import { EmojiImage } from '~/modules/chat/emoji/EmojiImage'
import { readEmojiFiles } from '~/modules/chat/emoji/readEmojiFiles'
import { SavedIndicator, useSaved } from './SavedIndicator'
import { useChatPreferences } from './useChatPreferences'

const packsOf = (emojis: CustomEmoji[]) => [
  ...new Map(emojis.flatMap(({ pack }) => (pack ? [[pack.id, pack] as const] : []))).values(),
]

/** The signs of the workspace, added from pictures or a ZIP file, and how they move. */
export function EmojiPreferences() {
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const { isAdmin } = useCurrentWorkspace()
  const { preferences, updatePreferences } = useChatPreferences()
  const emojis = useQuery(customEmojisQuery(workspaceId))
  const saved = useSaved()
  const [isBusy, setBusy] = useState(false)
  const [left, setLeft] = useState<string[]>([])
  const act = async (work: () => Promise<unknown>) => {
    setBusy(true)
    try {
      await work()
      await queryClient.invalidateQueries({ queryKey: ['chat-emojis', workspaceId] })
      saved.tell(true)
    } catch (error) {
      showFailure(error)
    } finally {
      setBusy(false)
    }
  }
  const add = (files: File[]) =>
    act(async () => {
      const taken = (emojis.data ?? []).map(({ name }) => name)
      const { found, refused, pack } = await readEmojiFiles(files, taken)
      setLeft(refused)
      if (found.length > 0) await addEmojis(workspaceId, found, pack)
    })
  return (
    <>
      <SegmentedRadioGroup
        label={t('preferences.animate', 'Moving emoji')}
        value={preferences.emoji.animateEmojis}
        onChange={(animateEmojis) => void updatePreferences({ emoji: { animateEmojis } }).then(saved.tell)}
        options={[
          { value: 'always', label: t('preferences.always', 'Always') },
          { value: 'hover', label: t('preferences.onHover', 'Under the pointer') },
          { value: 'never', label: t('preferences.never', 'Never') },
        ]}
      />
      <FileDrop
        label={t('preferences.addEmoji', 'Add emoji of your own')}
        help={t(
          'preferences.addEmojiHelp',
          'Images of up to 256 kB, or many of them in a ZIP file. The name of the file is the name of the emoji.',
        )}
        accept="image/*,.zip"
        multiple
        disabled={isBusy || !emojis.data}
        onFiles={(files) => void add(files)}
      />
      {left.length > 0 && (
        <Problem size="sm">{t('preferences.notAdded', 'Not added: {{names}}', { names: left.join(comma()) })}</Problem>
      )}
      <SavedIndicator show={saved.isShown} />
      <QueryView query={emojis} size="panel">
        {(all) => (
          <ul>
            {packsOf(all).map(({ id, name }) => (
              <li key={id} className="flex min-h-10 flex-wrap items-center gap-x-3 border-b text-sm">
                <span className="font-medium">{name}</span>
                <span className="flex min-w-0 flex-1 flex-wrap gap-1 text-lg">
                  {all
                    .filter(({ pack }) => pack?.id === id)
                    .slice(0, 10)
                    .map((emoji) => (
                      <EmojiImage key={emoji.id} src={emoji.image_url} alt={`:${emoji.name}:`} />
                    ))}
                </span>
                <Button size="xs" variant="ghost" loading={false} onClick={() => act(() => removePack(id))}>
                  {t('removePack', 'Remove all of {{name}}', { name })}
                </Button>
              </li>
            ))}
            {all.map(({ id, name, image_url, created_by }) => (
              <li key={id} className="flex h-10 items-center gap-3 border-b text-sm">
                <span className="flex w-8 justify-center text-lg">
                  <EmojiImage src={image_url} alt="" />
                </span>
                <span className="min-w-0 flex-1 truncate font-mono text-xs">:{name}:</span>
                {(isAdmin || created_by === userId) && (
                  <IconButton
                    icon={X}
                    size="xs"
                    label={t('removeFile', 'Remove {{name}}', { name })}
                    onClick={() => void act(() => removeEmoji(id))}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </>
  )
}
