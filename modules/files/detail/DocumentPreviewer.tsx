/*
 * Shows a file in the viewer that suits it. It asks for signed addresses of the file and its
 * preview, then tries the kinds in a fixed order: files with an editor on the web, pictures,
 * video, audio, documents with a viewer, and last a still preview. Picture draws the stills and
 * turns to a fallback when one is missing or fails; in most cases that is FileCard, with the name
 * and the buttons.
 */
import { Download, ExternalLink } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import { storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { getDocumentStyle, getPreviewStrategy, isShownByBrowsers } from './fileTypes'
import { isForeignPicture } from '~/packages/core/files/shownPicture'
import { ZoomedPicture } from '~/modules/files/services/viewers/ZoomedPicture'

/**
 * The viewers share one module, so the first one drawn loads it and the others find it there.
 */
const viewers = () => import('~/modules/files/services/viewers/viewers')
const PdfViewer = lazyPart(() => viewers().then((file) => file.PdfViewer))
const CsvViewer = lazyPart(() => viewers().then((file) => file.CsvViewer))
const TextViewer = lazyPart(() => viewers().then((file) => file.TextViewer))
const AssetVideoPlayer = lazyPart(() => viewers().then((file) => file.AssetVideoPlayer))

type Props = {
  file: LibraryFile
  /** The small picture that the list has shown already. */
  picture?: string
  onDownload?: () => void
}

/** The file itself, in the viewer for its kind. What has none shows its picture, or a card with its name. */
export function DocumentPreviewer({ file, picture, onDownload }: Props) {
  const { t } = useTranslation('files')
  const { storageKey, previewKey, mimeType = '' } = storedFile(file)
  // Either key can be missing, so the hook gets two keys, one or none.
  const { urls, loading } = useBatchSignedUrls([storageKey, previewKey].filter((key) => key !== undefined))
  // A file with a storage key goes by its signed address alone: if that is missing, url is
  // undefined and file.url is not tried. file.url counts only for files without a key.
  const url = (storageKey ? urls[storageKey] : file.url) ?? undefined
  const preview = previewKey ? urls[previewKey] : undefined
  const strategy = getPreviewStrategy(mimeType, file.name)
  // The picture from the list stands in while the addresses load. Without one nothing is drawn,
  // since no fallback is given here.
  if (loading && !url) return <Picture src={picture} name={file.name} />
  // Stands before the check for url, because such a file needs only its thumbnail and its link.
  // Its fallback card gets no address and no download, so it shows just glyph and name.
  if (file.web_edit_url) {
    return (
      <Picture src={file.thumbnail_url ?? undefined} name={file.name} otherwise={<FileCard file={file} />}>
        <a
          href={file.web_edit_url}
          className="rounded-md bg-primary px-3 py-1.5 text-sm font-medium text-primary-foreground hover:bg-primary-hover"
        >
          {t('openDesign', 'Open in its editor')}
        </a>
      </Picture>
    )
  }
  // For kinds that browsers can't show, the address is kept from the buttons: the card then offers
  // no new tab, but still the download if there is one.
  const shown = isShownByBrowsers(mimeType) ? url : undefined
  const card = <FileCard file={file} url={shown} onDownload={onDownload} />
  // From here on url is a string, as the viewers below need it.
  if (!url) return card
  // Moving pictures stand still in their preview.
  if (file.type === 'image') {
    // Other pictures than GIFs start from the preview if there is one. `whole` is the file itself,
    // but for those that isForeignPicture picks out it is the preview, or undefined without one.
    return (
      <Picture
        src={mimeType === 'image/gif' ? url : (preview ?? url)}
        whole={isForeignPicture({ name: file.name, type: mimeType }) ? preview : url}
        before={picture}
        name={file.name}
        otherwise={card}
      />
    )
  }
  // The key makes a new player for each address, so nothing of one film's state carries over to
  // the next.
  if (file.type === 'video') return <AssetVideoPlayer key={url} src={url} poster={preview} />
  if (mimeType.startsWith('audio/')) {
    return (
      <div className="flex w-full max-w-xl flex-col gap-4">
        {preview && <img src={preview} alt="" className="w-full rounded-lg" />}
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
        <audio controls src={url} className="w-full" />
      </div>
    )
  }
  if (strategy === 'pdf') return <PdfViewer url={url} />
  if (strategy === 'csv') return <CsvViewer url={url} />
  if (strategy === 'text') return <TextViewer url={url} />
  // What gets this far has no viewer; without a preview only the card is left.
  if (!preview) return card
  const style = getDocumentStyle(mimeType, file.name)
  return (
    <Picture src={preview} before={picture} name={file.name} otherwise={card}>
      {style.label && (
        <span className={classes('rounded-full px-2 py-0.5 text-xs font-medium', toneClasses[style.tone].soft)}>
          {style.label}
        </span>
      )}
      <Buttons url={shown} onDownload={onDownload} />
    </Picture>
  )
}

type PictureProps = {
  src?: string
  before?: string
  whole?: string
  name: string
  otherwise?: ReactNode
  children?: ReactNode
}

function Picture({ src, name, otherwise, children, ...pictures }: PictureProps) {
  // Holds the address that failed, not a yes or no. When src changes it no longer matches, so the
  // new picture gets its own try without a reset.
  const [failed, setFailed] = useState<string>()
  if (!src || failed === src) return otherwise ?? null
  // The key starts afresh for each address, and onError keeps the src it was made with, so a late
  // failure of the last picture doesn't rule out the present one.
  const picture = <ZoomedPicture key={src} src={src} name={name} onError={() => setFailed(src)} {...pictures} />
  if (!children) return picture
  return (
    <div className="flex size-full min-h-0 flex-col items-center justify-center gap-3">
      <div className="relative flex min-h-0 w-full flex-1">{picture}</div>
      <div className="flex shrink-0 items-center gap-2">{children}</div>
    </div>
  )
}

/**
 * Each button hangs on its own prop, so with neither given nothing is drawn. 'noopener' gives the
 * new tab no hold on this window.
 */
function Buttons({ url, onDownload }: { url?: string; onDownload?: () => void }) {
  const { t } = useTranslation('files')
  return (
    <>
      {url && (
        <Button icon={ExternalLink} onClick={() => window.open(url, '_blank', 'noopener')}>
          {t('openInTab', 'Open in New Tab')}
        </Button>
      )}
      {onDownload && (
        <Button icon={Download} onClick={onDownload}>
          {t('download', 'Download')}
        </Button>
      )}
    </>
  )
}

function FileCard({ file, url, onDownload }: { file: LibraryFile; url?: string; onDownload?: () => void }) {
  return (
    <div className="flex max-w-sm flex-col items-center gap-4 rounded-lg bg-card p-8 text-center shadow-md">
      <FileGlyph file={file} size={64} />
      <p className="font-medium wrap-anywhere">{file.name}</p>
      <div className="flex flex-wrap justify-center gap-2">
        <Buttons url={url} onDownload={onDownload} />
      </div>
    </div>
  )
}
