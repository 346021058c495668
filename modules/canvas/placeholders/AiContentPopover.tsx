import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQuery } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { AiProvider } from '~/modules/create/services/ai/AiProvider'
import { type FilledMedia, filledFields } from '~/shared/editor/placeholders/fillElement'
import type { PlaceholderElementEntry } from '~/modules/create/services/placeholders/placeholderBindings'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { callFunction } from '~/packages/db/callFunction'
import { MissingAI } from '~/shared/connections/MissingAI'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { probeVideoFromUrl } from '~/shared/drawing/media/probeVideo'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'

const aiLabel = text('editor:history.aiContent', 'Content by AI')

type Made = { kind: 'text' | 'image' | 'video'; value: string; credits?: number }
type Props = { entry: PlaceholderElementEntry; name: string }

const kindFor = ({ elementType }: PlaceholderElementEntry): Made['kind'] | undefined => {
  if (elementType === 'text') return 'text'
  if (elementType === 'image' || elementType === 'logo') return 'image'
  return elementType === 'video' ? 'video' : undefined
}

/** Has something written or drawn for a placeholder. It goes into the design once the person takes it. */
export function AiContentPopover({ entry, name }: Props) {
  const { t } = useTranslation('editor')
  const mayUseAI = useModuleAccess().canAccess('ai', 'view')
  const kind = kindFor(entry)
  if (!kind || (kind !== 'text' && !mayUseAI)) return null
  const label = {
    text: t('placeholdersPanel.aiText', 'Write with AI'),
    image: t('placeholdersPanel.aiImage', 'Make an image with AI'),
    video: t('placeholdersPanel.aiVideo', 'Make a video with AI'),
  }[kind]
  return (
    <Popover
      label={label}
      align="start"
      trigger={<IconButton size="sm" icon={Sparkles} label={`${label}${colon()}${name}`} />}
    >
      {(close) => <AiContent entry={entry} name={name} kind={kind} label={label} close={close} />}
    </Popover>
  )
}

type ContentProps = Props & { kind: Made['kind']; label: string; close: () => void }

function AiContent({ entry: { elementId }, name, kind, label, close }: ContentProps) {
  const { t } = useTranslation('editor')
  const userId = useUserId()
  const { design, effectiveWorkspaceId: workspaceId, designId } = useCanvasEditor()
  const { data: isConnected } = useQuery(aiProviderQuery)
  const [prompt, setPrompt] = useState('')
  const waiting = useRef<AbortController>(undefined)
  useEffect(() => () => waiting.current?.abort(), [])
  const element = design.store.find(elementId)

  const make = useMutation({
    mutationFn: async (): Promise<Made> => {
      waiting.current = new AbortController()
      const { signal } = waiting.current
      const context = 'placeholders'
      if (kind === 'text') {
        const systemPrompt = `You write one text for a design. It stands in the place of "${element?.text ?? name}" and is about as long. Answer with the text alone, in the language of the request.`
        const { text: value, credits } = await AiProvider.generateText({ prompt, systemPrompt, signal })
        return { kind, value: value.trim(), credits }
      }
      const { width, height } = element ?? {}
      if (kind === 'image') {
        const { imageUrl, credits } = await AiProvider.generateImage({ prompt, width, height, context, signal })
        return { kind, value: imageUrl, credits }
      }
      const { videoUrl, credits } = await AiProvider.generateVideo({ prompt, context, signal })
      return { kind, value: videoUrl, credits }
    },
    meta: { tellsFailure: true },
  })
  const made = make.data

  const { storeMedia } = useCanvasEditor()
  /** The provider keeps its files for a while only. */
  async function stored(url: string): Promise<FilledMedia | null> {
    const file = await storedFile(url)
    if (!file || kind !== 'video') return file
    const { frame, duration } = await probeVideoFromUrl(file.url, { withFrame: true })
    const still = frame && (await storeMedia(new File([frame], 'still.jpg', { type: frame.type })))
    return { ...file, duration, still: still ?? undefined }
  }
  async function storedFile(url: string) {
    const fileName = kind === 'video' ? `${name}.mp4` : `${name}.png`
    if (url.startsWith('data:')) {
      const blob = blobOfDataUrl(url)
      return storeMedia(new File([blob], fileName, { type: blob.type }))
    }
    const storageKey = userAssetStorageKey(userId, fileName)
    const copy = await callFunction('upload-from-url', { url, bucket: 'assets', storage_key: storageKey })
    const file = { url: copy.signed_url, storageKey, mimeType: copy.content_type, size: copy.size }
    void assetTracker({ ...file, name: fileName, userId, workspaceId, designId })
    return file
  }
  const take = useMutation({
    mutationFn: async ({ value }: Made) => {
      const media = kind === 'text' ? undefined : await stored(value)
      if (kind !== 'text' && !media) throw new Error(t('picture.notStored', 'The image could not be saved'))
      const page = design.store.pages.get().find(({ elements }) => elements.some(({ id }) => id === elementId))
      if (!page) return
      const fill = (one: NonNullable<typeof element>) => filledFields(one, kind, value, () => media ?? undefined)
      if (!design.run(updateElements(design.store, page.id, [elementId], fill, aiLabel))) return
      showToast({
        title: t('placeholdersPanel.aiTaken', 'Put into the design'),
        action: { label: t('common:undo', 'Undo'), onClick: design.undo },
      })
      close()
    },
    meta: { tellsFailure: true },
  })
  const failure = make.error ?? take.error
  if (isConnected === false) {
    return (
      <div className="w-64">
        <MissingAI
          text={t('placeholdersPanel.noProvider', 'AI is not available here yet, so nothing can be made here.')}
        />
      </div>
    )
  }
  return (
    <div className="grid w-72 max-w-full grid-cols-[minmax(0,1fr)] gap-3 text-sm">
      <Textarea
        autoFocus
        label={t('placeholdersPanel.aiWish', 'What should it be?')}
        rows={2}
        maxLength={2000}
        value={prompt}
        onChange={setPrompt}
        problem={failure?.message}
      />
      {made && !make.isPending && (
        <>
          {made.kind === 'text' && <p className="max-h-48 overflow-y-auto rounded-md bg-muted p-2">{made.value}</p>}
          {made.kind === 'image' && (
            <img src={made.value} alt={prompt} className="max-h-48 rounded-md object-contain" />
          )}
          {made.kind === 'video' && (
            // oxlint-disable-next-line jsx-a11y/media-has-caption -- it has just been made, and says nothing
            <video src={made.value} controls className="max-h-48 rounded-md" />
          )}
          {made.credits !== undefined && (
            <p className="tnum text-xs text-muted-foreground">
              {t('placeholdersPanel.aiCost', {
                count: made.credits,
                defaultValue_one: 'Cost {{count}} credit',
                defaultValue_other: 'Cost {{count}} credits',
              })}
            </p>
          )}
        </>
      )}
      {make.isPending && kind !== 'text' && (
        <p className="text-xs text-muted-foreground">
          {kind === 'video'
            ? t('placeholdersPanel.aiVideoWait', 'A video takes a few minutes. Leave this open until it is there.')
            : t('placeholdersPanel.aiImageWait', 'An image takes up to three minutes.')}
        </p>
      )}
      <div className="flex justify-end gap-2">
        <Button size="sm" loading={make.isPending} disabled={!prompt.trim()} onClick={() => make.mutate()}>
          {made ? t('placeholdersPanel.aiAgain', 'Make another') : label}
        </Button>
        {made && (
          <Button size="sm" variant="primary" loading={take.isPending} onClick={() => take.mutate(made)}>
            {t('placeholdersPanel.aiTake', 'Use it')}
          </Button>
        )}
      </div>
    </div>
  )
}
