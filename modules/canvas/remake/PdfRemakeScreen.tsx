import { Sparkles } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { Switch } from '~/shared/ui/Switch'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { ComparedPages } from './ComparedPages'
import { RemadeActions } from './RemadeActions'
import { RemakeSettings } from './RemakeSettings'
import type { RemakeWish } from './remakeWish'
import { usePdfRemake } from './usePdfRemake'

const usual: RemakeWish = {
  words: '',
  presets: [],
  fidelity: 'improved',
  size: 'same',
  keeps: ['headers', 'images', 'pageNumbers'],
}

/** Gives a PDF another look, as somebody says or chooses. */
export function PdfRemakeScreen() {
  const { t } = useTranslation('pdfRemake')
  const [isPrivate, setPrivate] = usePersistedState('zorvex:pdf-remake-private', false)
  const [wish, setWish] = useState(usual)
  const [isTried, setTried] = useState(false)
  const remaking = usePdfRemake()
  const results = useRef<HTMLDivElement>(null)
  const { read, remake, progress, problem, wasStopped } = remaking
  const isEmpty = !wish.words.trim() && wish.presets.length === 0
  const isBusy = read.isPending || remake.isPending
  const document = read.data
  /** Stays while other settings are tried, and where they fail. */
  const [latest, setLatest] = useState<DesignPage[]>()
  const remade = document && latest && { name: document.name, pages: latest }

  const take = ([file]: File[]) => {
    if (!file) return
    remake.reset()
    setLatest(undefined)
    read.mutate(file)
  }
  const begin = () => {
    setTried(true)
    if (!document || isEmpty || isPrivate) return
    remake.mutate({ pages: document.pages, wish }, { onSuccess: setLatest })
    // On phones the pages stand below a long form.
    results.current?.scrollIntoView({ block: 'start' })
  }
  const title = t('title', 'AI PDF Remake')
  const drop = (
    <FileDrop
      label={t('upload.title', 'Your PDF')}
      help={document ? document.name : t('upload.description', 'It is read in this browser.')}
      accept=".pdf"
      isLarge={!document}
      otherKind={t('errors.pdfOnly', 'Please upload a PDF file.')}
      disabled={isBusy}
      problem={
        read.isError && !wasStopped ? t('errors.extractFailed', 'Failed to extract content from PDF.') : undefined
      }
      onFiles={take}
    />
  )
  const atWork = isBusy && (
    <div className="mb-4 flex items-center gap-4">
      <div className="grid min-w-0 flex-1 gap-2">
        <output className="text-sm">
          {read.isPending
            ? t('extracting', 'Extracting content from PDF...')
            : t('processing', 'Remaking your document...')}{' '}
          {progress && progress.count > 1 && t('pages', 'Page {{number}} of {{count}}', progress)}
        </output>
        <Progress label={title} value={progress ? (progress.number - 1) / progress.count : 0} />
      </div>
      <Button loading={false} onClick={remaking.stop}>
        {t('stop', 'Stop')}
      </Button>
    </div>
  )
  return (
    <Page
      title={title}
      width={document ? 'full' : 'page'}
      actions={
        document && (
          <Button
            variant="primary"
            icon={Sparkles}
            loading={remake.isPending}
            disabled={isPrivate || read.isPending}
            onClick={begin}
          >
            {remade ? t('tryAnother', 'Try Different Settings') : t('remakeButton', 'Remake')}
          </Button>
        )
      }
    >
      <p className="max-w-read pb-6 text-sm text-muted-foreground">
        {t(
          'subtitle',
          'Upload a PDF and let AI redesign it with improved layout, typography, and style — powered by your instructions.',
        )}
      </p>
      {document ? (
        <div className="grid grid-cols-1 gap-x-8 gap-y-8 lg:grid-cols-[20rem_minmax(0,1fr)]">
          <div className="grid content-start gap-6">
            {drop}
            <RemakeSettings
              wish={wish}
              onChange={(next) => setWish({ ...wish, ...next })}
              problem={
                isTried && isEmpty
                  ? t('errors.needInstruction', 'Please provide remake instructions or select preset options.')
                  : undefined
              }
            />
            <Switch
              label={t('privacyMode', 'Privacy mode')}
              help={
                isPrivate
                  ? t(
                      'privacyModeDesc',
                      'Documents are not sent to any server in privacy mode. Disable to use AI remake.',
                    )
                  : t('secureProcessing', 'Your document is processed securely and deleted after use.')
              }
              value={isPrivate}
              onChange={setPrivate}
            />
          </div>
          <div ref={results} className="min-w-0 scroll-mt-4">
            {isPrivate && (
              <output className="mb-4 block rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
                {t(
                  'privacyWarning',
                  'Privacy mode is enabled. Your document will not be sent for processing. Disable privacy mode to use AI remake.',
                )}
              </output>
            )}
            {atWork}
            {problem && !wasStopped && (
              <ErrorState
                size="panel"
                title={t('errors.remakeFailed', 'Failed to remake document.')}
                text={problem}
                onRetry={begin}
              />
            )}
            {remade && <RemadeActions remade={remade} remaking={remaking} />}
            <ComparedPages original={document.pages} remade={latest} />
          </div>
        </div>
      ) : (
        atWork || drop
      )}
    </Page>
  )
}
