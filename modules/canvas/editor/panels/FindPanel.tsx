/*
 * Offers two tools for the text of a whole design: a search that steps through matches, and a
 * spelling check that can correct what it finds. Both work from the pages in the editor state, so
 * their results are worked out anew when the pages change, and both move the editor with goTo. The
 * search stores just the term, the case setting and a position; the matches follow from these, and
 * an effect marks those on the current page. The spelling check waits for a click and writes its
 * corrections through the design's store.
 */
import { ChevronDown, ChevronUp } from 'lucide-react'
import { type KeyboardEvent, useEffect, useMemo, useState } from 'react'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { checkSpelling, type SpellingIssue } from '~/modules/canvas/text/checkSpelling'
import { clearSearchMarks, findInDesign, highlightSearchMatches } from '~/modules/canvas/text/findInDesign'
import { replaceWords } from '~/modules/canvas/text/replaceWords'
import { fitTexts } from '~/modules/canvas/text/setTextLook'
import { type Text, text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { useGoTo } from '~/modules/canvas/editor/useGoTo'
import { findFieldId } from './openFind'

/**
 * As a Record over the issue types, this stops compiling when SpellingIssue gains a type that has
 * no label here.
 */
const kinds: Record<SpellingIssue['type'], Text> = {
  misspelling: text('editor:spelling.mistake', 'Common mistake'),
  'repeated-word': text('editor:spelling.doubled', 'Written twice'),
  'wrong-apostrophe': text('editor:spelling.apostrophe', 'Wrong apostrophe'),
}
const mendLabel = text('editor:history.spelling', 'Spelling')

function FindSection() {
  const { t } = useTranslation('editor')
  const { view } = useCanvasEditor()
  const { pages, currentPageId } = useCanvasEditorState()
  const goTo = useGoTo()
  const [term, setTerm] = useState('')
  const [isCaseSensitive, setCaseSensitive] = useState(false)
  const [at, setAt] = useState(0)
  // The memo also keeps the array's identity steady: the effect below depends on it and would
  // otherwise set up its subscriptions again with each render.
  const found = useMemo(() => findInDesign(pages, term, isCaseSensitive), [pages, term, isCaseSensitive])
  // The position can outlive the matches it was chosen from, for instance after an edit or a
  // switch to matching case. With at 4 and 3 matches left, min(4, 2) gives the last one. With no
  // matches the index is -1 and current is undefined.
  const current = found[Math.min(at, found.length - 1)]

  useEffect(() => {
    // Marks are limited to the page on show, while found spans all pages for the count and the
    // stepping.
    const here = found.filter(({ pageId }) => pageId === currentPageId)
    // Texts are drawn as they come into view.
    const stops = [
      view.onFrame(() => highlightSearchMatches(view, here, current)),
      view.visible.ids.subscribe(() => requestAnimationFrame(view.invalidate)),
    ]
    // After a turn of the page its texts are there with the next frame.
    requestAnimationFrame(view.invalidate)
    // Runs before the effect starts again as well as on leaving the panel, so marks for an old
    // term or match don't stay on the texts.
    return () => {
      for (const stop of stops) stop()
      clearSearchMarks()
    }
  }, [view, found, current, currentPageId])

  // Needs at least one match, since a remainder by 0 is NaN: press returns early without matches
  // and the two buttons are disabled. Adding the length keeps a step back from going negative, so
  // with 3 matches and at 0, going back gives (0 - 1 + 3) % 3 = 2, the last one.
  const step = (by: number) => {
    const next = (at + by + found.length) % found.length
    setAt(next)
    if (found[next]) goTo(found[next])
  }
  const search = (next: string) => {
    setTerm(next)
    // Searches with the new term directly, because found still belongs to the old one until the
    // next render.
    const first = findInDesign(pages, next, isCaseSensitive)
    // Starts at the first match on the page being looked at. If the matches lie on pages A, A and
    // B, and B is open, the place is 2. Without a match there findIndex gives -1, which is raised
    // to 0. The view stays where it is; moving is left to step.
    const place = Math.max(
      0,
      first.findIndex(({ pageId }) => pageId === currentPageId),
    )
    setAt(place)
  }
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !found.length) return
    event.preventDefault()
    step(event.shiftKey ? -1 : 1)
  }
  return (
    <div className="grid gap-2 px-4">
      <div className="flex items-center gap-1">
        <div className="min-w-0 flex-1">
          <Input
            id={findFieldId}
            autoFocus
            size="sm"
            aria-label={t('find.words', 'Find in this design')}
            placeholder={t('find.words', 'Find in this design')}
            value={term}
            onChange={search}
            onKeyDown={press}
            suffix={
              term && (
                <output className="tnum whitespace-nowrap">
                  {found.length
                    ? t('find.place', '{{current}} of {{count}}', {
                        current: found.indexOf(current!) + 1,
                        count: found.length,
                      })
                    : t('find.none', 'None')}
                </output>
              )
            }
          />
        </div>
        <IconButton
          size="sm"
          icon={ChevronUp}
          label={t('find.previous', 'Previous match')}
          disabled={!found.length}
          onClick={() => step(-1)}
        />
        <IconButton
          size="sm"
          icon={ChevronDown}
          label={t('find.next', 'Next match')}
          disabled={!found.length}
          onClick={() => step(1)}
        />
      </div>
      <Checkbox label={t('find.matchCase', 'Match case')} value={isCaseSensitive} onChange={setCaseSensitive} />
    </div>
  )
}

/**
 * An issue with the place where it was found: the ids serve goTo and the correction, and page is
 * the number shown to people, counted from 1.
 */
type Placed = SpellingIssue & { pageId: string; elementId: string; page: number }

function SpellingSection() {
  const { t, i18n } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const { pages } = useCanvasEditorState()
  const goTo = useGoTo()
  const [isOpen, setOpen] = useState(false)
  // Costs nothing until the check is opened. From then on it follows the pages, so a corrected
  // word drops out of the list without a new click.
  const issues = useMemo(() => {
    if (!isOpen) return []
    const texts = pages.flatMap(({ id: pageId, elements }, page) =>
      elements.flatMap(({ id: elementId, type, text: words = '', name = '' }) =>
        type === 'text' ? { words, name, place: { pageId, elementId, page: page + 1 } } : [],
      ),
    )
    // One language is settled for the whole design, from all texts together. The joining spaces
    // count too: two texts of 30 characters make 61, which is over the limit and leads to
    // languageWritten, while 60 or fewer fall back to the language of the interface.
    const all = texts.map(({ words }) => words).join(' ')
    // A few words don't tell their language.
    const language = all.length > 60 ? languageWritten(all) : i18n.language
    return texts.flatMap(({ words, name, place }) =>
      checkSpelling(words, name, language).map((issue): Placed => ({ ...issue, ...place })),
    )
  }, [isOpen, pages, i18n.language])
  // Goes to the text first, then replaces the one word. The fitting waits for the next animation
  // frame instead of running straight after the replacement, and the second settle follows it, so
  // that the change of size is included.
  function mend({ pageId, elementId, start, word, suggestion }: Placed): void {
    goTo({ pageId, elementId })
    // The end is exclusive, as slice expects: a word of 3 letters at 5 spans 5 to 8.
    const span = { start, end: start + word.length }
    design.settle()
    // The word is compared with what now stands at the span. If the text has changed since the
    // check, the callback gives undefined rather than replacing other letters at an outdated
    // position.
    design.runLive(
      updateElements(
        design.store,
        pageId,
        [elementId],
        (element) =>
          element.text?.slice(span.start, span.end) === word ? replaceWords(element, span, suggestion) : undefined,
        mendLabel,
      ),
    )
    requestAnimationFrame(() => {
      fitTexts(editor, [elementId])
      design.settle()
    })
  }
  if (!isOpen) {
    return (
      <div className="px-4">
        <Button size="sm" onClick={() => setOpen(true)}>
          {t('spelling.check', 'Check spelling')}
        </Button>
      </div>
    )
  }
  return (
    <section className="grid grid-cols-[minmax(0,1fr)] gap-1">
      <h3 className="px-4 text-sm font-semibold">{t('spelling.title', 'Spelling')}</h3>
      {!issues.length && <p className="px-4 text-muted-foreground">{t('spelling.none', 'No mistakes found')}</p>}
      <ul>
        {issues.map((issue) => {
          // The same word can be wrong several times in one text, so the key joins element, type
          // and start. An issue in an element that may not be edited is still listed and can be
          // visited, but gets no button to correct it.
          const { word, suggestion, type, context, page, elementId, start } = issue
          return (
            <li key={`${elementId} ${type} ${start}`} className="flex items-center gap-2 border-b px-4 py-2">
              <button
                type="button"
                onClick={() => goTo(issue)}
                className="ring-inset-focus min-w-0 flex-1 rounded-sm text-start"
              >
                <span className="block font-medium">
                  <s className="text-muted-foreground">{word}</s> {suggestion}
                </span>
                <span className="block truncate text-xs text-muted-foreground">{context}</span>
                <span className="block text-xs text-subtle-foreground">
                  {t(kinds[type].key, kinds[type].english)} · {t('spelling.page', 'Page {{page}}', { page })}
                </span>
              </button>
              {design.may(elementId, 'editContent') && (
                <Button size="sm" onClick={() => mend(issue)}>
                  {t('spelling.mend', 'Correct')}
                </Button>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}

/** Searches all texts of the design, and looks through them for mistakes. */
export function FindPanel() {
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-5 pb-4 text-sm">
      <FindSection />
      <SpellingSection />
    </div>
  )
}
