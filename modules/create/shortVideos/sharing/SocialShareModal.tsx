import { useMutation, useQuery } from '@tanstack/react-query'
import { ArrowLeft, ArrowUpRight, Check, Download, LoaderCircle, Share } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { endingOf } from '~/modules/create/shortVideos/film/endingOf'
import { hasUnusualSound, writeFilm } from '~/modules/create/shortVideos/film/writeFilm'
import { CopyButton } from '~/modules/create/shortVideos/post/CopyButton'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import type { PostWords } from './hashtags'
import { openNetwork } from './openNetwork'
import {
  canShareFiles,
  saveCarouselSlides,
  saveToCameraRoll,
  shareNative,
  socialPlatforms,
  touch,
  type SocialPlatform,
} from './shareService'

type Props = {
  /** A film, a picture, or several with their names. */
  media: Blob | File[] | undefined
  /** What the files are called after. */
  title: string
  contentType: string
  /** What is said at a network, or at none in particular. */
  wordsFor: (network?: string) => PostWords
  /** With "native-share" or the name of the network. */
  onComplete: (channel: string) => void
  onClose: () => void
}

const untilClosed = 500

/** Hands a film or pictures on to a network: through the sheet of a phone, or with the caption copied and the film saved. */
export function SocialShareModal({ media, title, contentType, wordsFor, onComplete, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const captionFor = (network?: string) => wordsFor(network).caption
  const [chosen, setChosen] = useState<SocialPlatform>()
  const [isCopied, setCopied] = useState(false)
  const [comment, setComment] = useState<string>()
  const [saving, setSaving] = useState<'no' | 'under way' | 'done'>('no')
  const isFilm = contentType === 'video'
  const words = useWords(isFilm)
  const nameOf = ({ type }: Blob) => `${fileNameOf(title, 'film')}.${endingOf(type)}`
  const files = media instanceof Blob ? [new File([media], nameOf(media), { type: media.type })] : (media ?? [])
  const [first] = files
  const save = () =>
    isFilm ? saveToCameraRoll({ blob: first!, filename: first!.name, type: 'video' }) : saveCarouselSlides(files)
  const hasSheet = first && canShareFiles(files.map(({ name, type }) => new File(['.'], name, { type })))

  const shareBySheet = async () => {
    if (!first) return showToast({ kind: 'error', title: t('share.social.noMediaToShare', 'No media to share') })
    const { success, captionCopied, error } = await shareNative({
      title: t('share.social.shareYourContent', 'Share your content'),
      caption: captionFor(),
      files,
      filenames: files.map(({ name }) => name),
      dialogTitle: t('share.social.shareTo', 'Share to...'),
    })
    if (success) {
      showToast({
        title: captionCopied
          ? t('share.social.sharedCaptionCopied', 'Shared! Caption copied.')
          : t('share.social.sharedSuccess', 'Shared successfully!'),
      })
      touch('success')
      onComplete('native-share')
      onClose()
    } else if (error !== 'Share cancelled')
      showToast({
        kind: 'error',
        title: t('share.social.shareFailedRetry', 'Share failed. Try downloading first, then share from Photos.'),
      })
  }
  const choose = async (platform: SocialPlatform) => {
    setChosen(platform)
    setCopied(false)
    touch('impact')
    if (await copyTextToClipboard(captionFor(platform.id))) {
      setCopied(true)
      showToast({ title: t('share.social.captionCopiedClipboard', 'Caption copied to clipboard!') })
    }
    if (!first || saving !== 'no') return
    setSaving('under way')
    const { success } = await save()
    setSaving(success ? 'done' : 'no')
  }
  const openChosen = async () => {
    if (!chosen) return
    const { blocked } = openNetwork(chosen, captionFor(chosen.id))
    if (blocked) {
      await copyTextToClipboard(blocked)
      const title = t(
        'share.social.externalLinksBlocked',
        'External links are blocked in preview. URL copied! This works on the published site.',
      )
      return showToast({ kind: 'info', title, duration: 5000 })
    }
    onComplete(chosen.name)
    const { firstComment } = wordsFor(chosen.id)
    if (firstComment) setComment(firstComment)
    else setTimeout(onClose, untilClosed)
  }
  const download = async () => {
    if (!first) return showToast({ kind: 'error', title: t('share.social.noMediaToDownload', 'No media to download') })
    const { success, error } = await save()
    if (!success)
      return showToast({ kind: 'error', title: error ?? t('share.social.downloadFailed', 'Download failed') })
    touch('success')
    showToast({
      title: isNativeShell()
        ? t('share.social.savedToPhotos', 'Saved to Photos!')
        : t('share.social.downloaded', 'Downloaded!'),
    })
  }
  if (comment) return <FirstComment comment={comment} onClose={onClose} />
  if (chosen)
    return (
      <Dialog
        title={t('share.social.onNetwork', 'Share on {{name}}', { name: chosen.name })}
        size="sm"
        onClose={onClose}
        action={{
          label: t('share.social.open', 'Open {{name}}', { name: chosen.name }),
          onClick: () => void openChosen(),
          loading: false,
        }}
        footer={
          <Button variant="ghost" icon={ArrowLeft} onClick={() => setChosen(undefined)}>
            {t('common:back', 'Back')}
          </Button>
        }
      >
        <ol className="grid gap-3 text-base">
          {captionFor(chosen.id) && (
            <Step isDone={isCopied}>
              {isCopied
                ? t('share.social.captionReady', 'The caption is copied')
                : t('share.social.captionByHand', 'Copy the caption from the post')}
            </Step>
          )}
          {first && (
            <Step isDone={saving === 'done'} isBusy={saving === 'under way'}>
              {words[saving]}
            </Step>
          )}
          <Step>{chosen.supportsDirectShare ? words.add : words.addBoth}</Step>
        </ol>
      </Dialog>
    )
  return (
    <Dialog title={t('share.title', 'Share')} size="sm" onClose={onClose}>
      <div className="grid gap-4">
        {hasSheet && (
          <Button size="lg" variant="primary" icon={Share} loading={false} onClick={shareBySheet}>
            {t('share.social.shareTo', 'Share to...')}
          </Button>
        )}
        <ul className="grid grid-cols-2 gap-2">
          {socialPlatforms.map((platform) => (
            <li key={platform.id} className="grid">
              <Button size="lg" trailingIcon={ArrowUpRight} onClick={() => void choose(platform)}>
                {platform.name}
              </Button>
            </li>
          ))}
        </ul>
        <Button variant="ghost" icon={Download} loading={false} onClick={download}>
          {t('share.social.download', 'Download only')}
        </Button>
        {isFilm && first && <UnusualSound film={first} />}
      </div>
    </Dialog>
  )
}

/** What is left to do once the post is out at a network that wants few hashtags in its caption. */
function FirstComment({ comment, onClose }: { comment: string; onClose: () => void }) {
  const { t } = useTranslation('glinto')
  return (
    <Dialog
      title={t('share.social.firstComment', 'Then the first comment')}
      text={t(
        'share.social.firstCommentText',
        'These hashtags belong in a comment below your post, not in its caption.',
      )}
      size="sm"
      onClose={onClose}
      footer={
        <span className="ms-auto">
          <Button onClick={onClose}>{t('common:done', 'Done')}</Button>
        </span>
      }
    >
      <p className="mb-3 text-base wrap-anywhere">{comment}</p>
      <CopyButton text={comment} label={t('common:copy', 'Copy')} />
    </Dialog>
  )
}

/** Says that several players are silent with this film, and offers it in a form in which they are not. */
function UnusualSound({ film }: { film: File }) {
  const { t } = useTranslation('glinto')
  const { data: isUnusual } = useQuery({
    queryKey: ['film-sound', film.name, film.size, film.lastModified],
    queryFn: () => hasUnusualSound(film),
    networkMode: 'always',
    gcTime: 0,
  })
  const take = useMutation({
    mutationFn: async () => {
      const { blob } = await writeFilm(film, { isWebm: true })
      const { success, error } = await saveToCameraRoll({ blob, filename: film.name.replace(/\.\w+$/, '.webm') })
      if (!success) throw new Error(error)
    },
    networkMode: 'always',
    meta: { failureTitle: t('share.social.downloadFailed', 'Download failed') },
    onSuccess: () => showToast({ title: t('share.social.downloaded', 'Downloaded!') }),
  })
  if (!isUnusual) return null
  return (
    <div className="grid justify-items-start gap-2 border-t pt-4 text-sm">
      <output>
        {t(
          'videos:export.unusualSound',
          'Some players will play this MP4 without sound, because this browser can’t write AAC. WebM keeps it.',
        )}
      </output>
      <Button size="sm" icon={Download} loading={take.isPending} onClick={() => take.mutate()}>
        {t('share.social.asWebm', 'Download as WebM')}
      </Button>
    </div>
  )
}

/** What is said of a film, and of pictures. */
function useWords(isFilm: boolean) {
  const { t } = useTranslation('glinto')
  return isFilm
    ? {
        no: t('share.social.filmByHand', 'Download the video'),
        'under way': t('share.social.saving', 'The video is being saved on this device'),
        done: t('share.social.filmReady', 'The video is saved on this device'),
        add: t('share.social.addFilm', 'Add the video to the new post. The caption is there already.'),
        addBoth: t('share.social.addBoth', 'Choose the video for a new post there, and paste the caption.'),
      }
    : {
        no: t('share.social.picturesByHand', 'Download the images'),
        'under way': t('share.social.savingPictures', 'The images are being saved on this device'),
        done: t('share.social.picturesReady', 'The images are saved on this device'),
        add: t('share.social.addPictures', 'Add the images to the new post. The caption is there already.'),
        addBoth: t('share.social.addBothPictures', 'Choose the images for a new post there, and paste the caption.'),
      }
}

const Step = ({ isDone, isBusy, children }: { isDone?: boolean; isBusy?: boolean; children: ReactNode }) => (
  <li className="flex items-start gap-2.5">
    <span className="mt-1 flex size-4 shrink-0 items-center justify-center">
      {isBusy ? (
        <LoaderCircle size={16} className="animate-spin text-muted-foreground" aria-hidden />
      ) : isDone ? (
        <Check size={16} className="text-green-text" aria-hidden />
      ) : (
        <span className="size-1.5 rounded-full bg-input" />
      )}
    </span>
    {children}
  </li>
)
