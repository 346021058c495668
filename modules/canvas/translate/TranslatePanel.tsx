/*
 * Draws the side panel that translates the texts of the open design. A click on the start button
 * runs a mutation: the chosen texts go to translateTexts batch by batch, the answers become a
 * change through translationChange, openChange holds back what is locked, and design.run applies
 * the rest. An AbortController kept in a ref joins the Stop button, the unmounting of the panel
 * and the running request. The outcome feeds the closing message and the list of texts that no
 * longer fit, where a click leads to the element.
 */
import { useMutation } from '@tanstack/react-query'
import { Languages, TriangleAlert } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { failureWords, Offline } from '~/modules/canvas/assistant/failureWords'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { openChange } from '~/modules/canvas/editor/permissions/openChange'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Progress } from '~/shared/ui/Progress'
import { designLanguages, recentLanguages, rememberLanguage } from './designLanguages'
import { LanguagePairPicker } from './LanguagePairPicker'
import { textsToTranslate, translateTexts, translationChange } from './translateDesign'
import { type TranslateScope, TranslateScopeToggle } from './TranslateScopeToggle'

type Done = { count: number; tooLong: string[]; locked: number }

/** Texts that a translation has made too long, each a way to it. */
function TooLong({ ids }: { ids: string[] }) {
  const { t } = useTranslation('editor')
  const { design, view, handleSelectPage } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  // An id whose element has been deleted since the translation finds nothing and drops out, so the
  // heading counts what is still there.
  const left = ids.flatMap((id) => design.store.find(id) ?? [])
  if (left.length === 0) return null
  const show = (id: string) => {
    // The text may stand on another page than the one in view. Its page is opened first, then the
    // element is selected and revealed there.
    const page = pages.find(({ elements }) => elements.some((element) => element.id === id))
    if (page) handleSelectPage(page.id)
    design.select([id])
    view.reveal(id)
  }
  return (
    <section className="grid gap-1">
      <h3 className="text-sm font-medium">
        {t('translate.tooLong', {
          defaultValue_one: '{{count}} text no longer fits',
          defaultValue_other: '{{count}} texts no longer fit',
          count: left.length,
        })}
      </h3>
      <ul>
        {left.map((element) => (
          <li key={element.id}>
            <button
              type="button"
              onClick={() => show(element.id)}
              className="flex min-h-8 pointer-coarse:min-h-11 w-full items-center gap-2 rounded-md px-2 text-start text-sm hover:bg-hover"
            >
              <TriangleAlert size={14} aria-hidden className="shrink-0 text-amber-text" />
              <span className="truncate">{layerName(element)}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** Turns the texts of the design into another language, where they stand. */
export function TranslatePanel() {
  const { t, i18n } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const { pages, selectedIds } = useCanvasEditorState()
  const { settings } = useWorkspaceSettings()
  // The setting is not known to be text, so anything but a string counts as no choice of the
  // workspace.
  const ofWorkspace = typeof settings.default_language === 'string' ? settings.default_language : undefined
  // Order matters here: the user's own language leads, then the workspace's, then two fixed ones.
  // Repeats do no harm, as designLanguages cuts off regions and drops doubles: "en-GB", "en", "no"
  // ends as "en", "no".
  const likely = [i18n.language, ...(ofWorkspace ? [ofWorkspace] : []), 'en', 'no']
  const languages = designLanguages(i18n.language, likely)
  const [from, setFrom] = useState<string>()
  const [to, setTo] = useState<string>()
  const [scope, setScope] = useState<TranslateScope>('all')
  const [keepsOriginal, setKeepsOriginal] = useState(false)
  const [share, setShare] = useState(0)
  // A ref rather than state, since a new controller needs no new render, and the cleanup below
  // must reach the latest one and not that of the first render.
  const running = useRef<AbortController>(undefined)
  // Closing the panel in mid-run aborts the request, so the design is not changed by a panel that
  // is gone.
  useEffect(() => () => running.current?.abort(), [])
  const all = textsToTranslate(pages)
  const chosen = selectedIds.length > 0 ? textsToTranslate(pages, selectedIds) : []
  // The stored scope survives an empty selection. With "selected" stored and no text chosen the
  // panel works on all; once texts are selected again, "selected" applies again.
  const shownScope = chosen.length > 0 ? scope : 'all'
  const texts = shownScope === 'selected' ? chosen : all

  const translate = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async (target: string): Promise<Done> => {
      // Thrown before a request is made or the progress is reset; the message comes from
      // failureWords below.
      if (!onlineMonitor.online) throw new Offline()
      design.commitInteraction()
      const controller = new AbortController()
      running.current = controller
      setShare(0)
      const { signal } = controller
      // These are the texts as they were at the click, while the pages are read from the store
      // again after the wait. Progress arrives as a share from 0 to 1, so the second of four
      // batches reports 0.5.
      const translation = await translateTexts(texts, { from, to: target, signal, onProgress: setShare })
      // The last point at which a stop has effect. Nothing below awaits, so the change is applied
      // in one go or not at all.
      signal.throwIfAborted()
      const label = languages.find(({ code }) => code === target)?.label ?? target
      // Passing a naming function is what makes translationChange add copies instead of replacing
      // texts. A page "Menu" becomes "Menu – German"; if the code is not in the list, the code
      // itself is the label.
      const named = keepsOriginal ? (name: string) => `${name} – ${label}` : undefined
      // What was changed meanwhile stays as it is: its words are no longer those that were translated.
      const made = translationChange(design.store.pages.get(), translation, named)
      // Locked elements are taken out of the change here, and their number is kept for the
      // message.
      const { change, locked } = openChange(design, made.change)
      // An empty change never reaches design.run, so a run that altered nothing is reported as
      // "Nothing was changed."
      const isDone = change.actions.length > 0 && design.run(change)
      // In copying mode made.pages holds the copies, so the first one is opened to show the
      // result. When texts are replaced in place, the user stays on the current page.
      const [first] = made.pages
      if (isDone && keepsOriginal && first) editor.handleSelectPage(first.id)
      rememberLanguage(target)
      // The count was made before locked elements were held back: 5 changed texts with 2 of them
      // locked are reported as 3. If the change did not run, both the count and the list of long
      // texts are emptied.
      return { count: isDone ? made.count - locked : 0, tooLong: isDone ? made.tooLong : [], locked }
    },
  })
  const { data: done, error, isPending } = translate
  // An aborted signal throws a DOMException named AbortError. Whoever pressed Stop knows why it
  // ended, so it is not shown as a failure.
  const isStopped = error instanceof DOMException && error.name === 'AbortError'
  return (
    <div className="grid min-h-0 flex-1 content-start gap-4 overflow-y-auto px-4 pb-4">
      <LanguagePairPicker
        sourceLanguage={from}
        targetLanguage={to}
        onSourceChange={setFrom}
        onTargetChange={setTo}
        sources={languages}
        targets={languages.filter(({ code }) => code !== from)}
        recent={recentLanguages()}
      />
      <TranslateScopeToggle
        scope={shownScope}
        onScopeChange={setScope}
        allCount={all.length}
        selectedCount={chosen.length}
      />
      {/* An open canvas has one page: nobody would find the other again. */}
      {!editor.isOpenCanvas && editor.designPermissions.canAddPage && (
        <Checkbox
          label={t('translate.keep', 'Keep the original pages')}
          value={keepsOriginal}
          onChange={setKeepsOriginal}
        />
      )}
      <Button
        variant="primary"
        icon={Languages}
        loading={isPending}
        disabled={!to || to === from || texts.length === 0}
        onClick={() => to && translate.mutate(to)}
      >
        {t('translate.start', 'Translate')}
      </Button>
      {isPending && (
        <div className="grid gap-2">
          <Progress label={t('translate.working', 'Translating…')} value={share} />
          <Button size="sm" loading={false} onClick={() => running.current?.abort()}>
            {t('aiAssistant.stop', 'Stop')}
          </Button>
        </div>
      )}
      {all.length === 0 && (
        <p className="text-sm text-muted-foreground">{t('translate.none', 'There are no texts in this design yet.')}</p>
      )}
      <div aria-live="polite" className="grid gap-3 text-sm">
        {error && !isStopped && <p className="text-red-text">{failureWords(error)}</p>}
        {done && !isPending && (
          <>
            <p>
              {done.count > 0
                ? t('translate.done', {
                    defaultValue_one: '{{count}} text is translated. Undo brings the old one back.',
                    defaultValue_other: '{{count}} texts are translated. Undo brings the old ones back.',
                    count: done.count,
                  })
                : t('aiAssistant.nothingChanged', 'Nothing was changed.')}
              {done.locked > 0 &&
                ` ${t('colors.locked', {
                  defaultValue_one: '{{count}} element was left alone because it is locked',
                  defaultValue_other: '{{count}} elements were left alone because they are locked',
                  count: done.locked,
                })}.`}
            </p>
            <TooLong ids={done.tooLong} />
          </>
        )}
      </div>
    </div>
  )
}
