/*
 * Draws a file in an iframe through a list of viewers that are tried one after the other. One
 * state object drives it: the place in the list, a frame number that grows with each attempt, and
 * whether that attempt is still loading. A load event ends the waiting, while an error or the
 * timer moves on to the next viewer. The last entry of the list draws no frame but hands over to
 * DocumentText, with buttons to open, download or try again.
 */
import { useQuery } from '@tanstack/react-query'
import {
  Download,
  ExternalLink,
  File,
  FileSpreadsheet,
  FileText,
  type LucideIcon,
  Presentation,
  RotateCw,
} from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { type Tone, toneClasses } from '~/shared/ui/tones'
import { classes } from '~/shared/ui/classes'
import { DocumentText } from './DocumentText'
import { type PreviewKind, fileKindOf } from './previewKind'

/**
 * All but 'fallback' need an entry in addresses and draw an iframe.
 */
type Method = 'google' | 'office' | 'native' | 'fallback'

/**
 * Milliseconds that one attempt may take. The time also runs while the address is still being
 * fetched, so without any address the timers alone lead to the fallback, after two attempts or 12
 * seconds.
 */
const patience = 6000

/**
 * Both lists must keep 'fallback' at index 2, because a private host starts there directly. Office
 * files get no 'native' attempt, since browsers do not draw them by themselves.
 */
const methodsOf = (kind: PreviewKind): Method[] =>
  ['word', 'excel', 'powerpoint'].includes(kind) ? ['google', 'office', 'fallback'] : ['google', 'native', 'fallback']

/**
 * The file's address is encoded because it is a parameter inside another address: a bare "&" in it
 * would end the parameter early, whereas "?a=1&b=2" travels as "%3Fa%3D1%26b%3D2".
 */
const addresses: Record<Exclude<Method, 'fallback'>, (file: string) => string> = {
  google: (file) => `https://docs.google.com/gview?url=${encodeURIComponent(file)}&embedded=true`,
  office: (file) => `https://view.officeapps.live.com/op/embed.aspx?src=${encodeURIComponent(file)}`,
  native: (file) => file,
}

/**
 * Used for the fallback alone. The Record type demands an entry for every kind, so a new
 * PreviewKind does not compile until it has a look here.
 */
const looks: Record<PreviewKind, { icon: LucideIcon; tone: Tone; label: Text }> = {
  pdf: { icon: FileText, tone: 'red', label: text('kb:kind.pdf', 'PDF document') },
  excel: { icon: FileSpreadsheet, tone: 'green', label: text('kb:kind.excel', 'Spreadsheet') },
  powerpoint: { icon: Presentation, tone: 'orange', label: text('kb:kind.powerpoint', 'Presentation') },
  word: { icon: FileText, tone: 'blue', label: text('kb:kind.word', 'Word document') },
  text: { icon: FileText, tone: 'neutral', label: text('kb:kind.text', 'Text') },
  default: { icon: File, tone: 'neutral', label: text('kb:kind.default', 'File') },
}

/** Outside services cannot reach what is only in this house. */
export const isPrivateHost = (host: string): boolean =>
  /^(localhost|127\.|10\.|192\.168\.|172\.(1[6-9]|2\d|3[01])\.|169\.254\.|\[)|\.(local|internal|test|example)$/.test(
    host,
  ) || !host.includes('.')

type Props = {
  documentId: string
  name: string
  /**
   * With null, the kind is decided by the ending of the name.
   */
  mimeType: string | null
  /** An address that outside services can read for some minutes. */
  readAddress: () => Promise<string>
  /** The same file for this page alone, and as it may open in a tab. */
  ownAddress: string
  tabAddress: string
  onDownload: () => void
}

/** A file that this page cannot draw itself: services that can are tried in turn, and at last there are ways to open it. */
export function OfficePreview({ documentId, name, mimeType, readAddress, ownAddress, tabAddress, onDownload }: Props) {
  const { t } = useTranslation('kb')
  const kind = fileKindOf(mimeType, name)
  const methods = methodsOf(kind)
  const isPrivate = isPrivateHost(location.hostname)
  // The three values sit in one object because they have to change together: a new attempt needs
  // its place, a new frame and the loading state in the same render.
  const [{ at, frame, isLoading }, setState] = useState({ at: isPrivate ? 2 : 0, frame: 0, isLoading: true })
  const method = methods[at] ?? 'fallback'
  // The address is readable for a limited time only, so it is reused for four minutes and then
  // counts as stale. It is not asked for on a private host, where no viewer is tried.
  const { data: address } = useQuery({
    queryKey: ['kb-preview-address', ownAddress],
    queryFn: readAddress,
    enabled: !isPrivate,
    staleTime: 240_000,
  })
  // For a Word file, the first call goes from 'google' at 0 to 'office' at 1 and loads again; the
  // second reaches 'fallback' at 2, where nothing is left to load. The higher frame number is the
  // key of the iframe, so a new one is mounted.
  const goOn = () => {
    const next = methods[at + 1]
    console.warn(`Preview method ${method} failed, trying ${next}`)
    setState({ at: at + 1, frame: frame + 1, isLoading: next !== 'fallback' })
  }
  // Lets the timer call the newest goOn without listing it as a dependency. As goOn is a new
  // function in each render, listing it would start the clock again every time.
  const giveUp = useEffectEvent(goOn)
  const openOwn = () => window.open(tabAddress, '_blank', 'noopener')
  const isWaiting = method !== 'fallback' && isLoading
  // The cleanup stops the clock once the frame has loaded, the attempt changes or the preview is
  // closed. The effect does not read at and frame, but it needs them: a refresh during loading
  // leaves isWaiting true, and only the new frame number gives that attempt its full time.
  useEffect(() => {
    if (!isWaiting) return undefined
    const timer = setTimeout(giveUp, patience)
    return () => clearTimeout(timer)
  }, [isWaiting, at, frame])

  // This return also narrows the type of method, so that the lookups further down only meet
  // methods that have an address. The retry button starts again at 0 and is left out on a private
  // host, where the services could not fetch the file.
  if (method === 'fallback') {
    const { icon: Icon, tone, label } = looks[kind]
    return (
      <DocumentText documentId={documentId} isTable={kind === 'excel'} onOpen={openOwn} onDownload={onDownload}>
        <div className="m-auto flex max-w-sm flex-col items-center gap-3 p-6 text-center">
          <span className={classes('flex size-14 items-center justify-center rounded-lg', toneClasses[tone].soft)}>
            <Icon size={26} aria-hidden />
          </span>
          <p className="font-medium wrap-anywhere">{name}</p>
          <p className="text-sm text-muted-foreground">{t(label.key, label.english)}</p>
          <p className="text-sm text-muted-foreground">
            {t(
              'common:i18n.previewUnavailableInBrowserUseThe',
              'Preview unavailable in browser. Use the options below to view.',
            )}
          </p>
          <div className="mt-1 flex flex-wrap justify-center gap-2">
            <Button icon={ExternalLink} onClick={openOwn}>
              {t('openInNewTab', 'Open in New Tab')}
            </Button>
            <Button icon={Download} onClick={onDownload}>
              {t('download', 'Download')}
            </Button>
            {!isPrivate && (
              <Button
                variant="ghost"
                icon={RotateCw}
                onClick={() => setState({ at: 0, frame: frame + 1, isLoading: true })}
              >
                {t('tryPreview', 'Try preview again')}
              </Button>
            )}
          </div>
        </div>
      </DocumentText>
    )
  }
  // Names the viewer for the line shown during loading; where there is no name, the general
  // loading text is used.
  const viewer = { google: '', office: 'Microsoft Viewer', native: t('nativeViewer', 'native viewer') }[method]
  return (
    <div data-fills className="relative size-full">
      {address && (
        <iframe
          key={frame}
          title={t('previewOf', 'Preview of {{name}}', { name })}
          src={addresses[method](method === 'native' ? ownAddress : address)}
          // A stored page is shown, and nothing in it runs.
          sandbox={method === 'native' ? '' : 'allow-scripts allow-same-origin allow-popups'}
          allow="autoplay"
          className="size-full border-0 bg-white"
          onLoad={() => setState({ at, frame, isLoading: false })}
          onError={goOn}
        />
      )}
      {isLoading && (
        <div className="absolute inset-0 flex flex-col items-center justify-center gap-3 bg-card text-sm text-muted-foreground">
          <Progress variant="ring" size={24} label={t('loadingPreview', 'Loading document preview...')} />
          <p>
            {viewer
              ? t('trying', 'Trying {{viewer}}…', { viewer })
              : t('loadingPreview', 'Loading document preview...')}
          </p>
        </div>
      )}
      <div className="on-ink absolute bottom-4 left-1/2 z-sticky flex -translate-x-1/2 rounded-lg p-1 shadow-md">
        <IconButton
          icon={RotateCw}
          label={t('common:i18n.refreshPreview', 'Refresh preview')}
          tooltipSide="top"
          onClick={() => setState({ at, frame: frame + 1, isLoading: true })}
        />
        <IconButton
          icon={ExternalLink}
          label={t('common:i18n.openFullScreen', 'Open Full Screen')}
          tooltipSide="top"
          onClick={openOwn}
        />
      </div>
    </div>
  )
}
