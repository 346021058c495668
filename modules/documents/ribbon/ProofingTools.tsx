import { wordsIn } from '~/packages/core/documents/wordsIn'
import {
  Accessibility,
  ALargeSmall,
  BookA,
  Eye,
  Languages,
  Lock,
  ChevronDown,
  PencilOff,
  SpellCheck,
  SpellCheck2,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countWordsOf } from '~/modules/documents/body/writeText'
import { translateMenu } from '~/modules/documents/assist/translateMenu'
import { checkAccessibility } from '~/modules/documents/review/accessibility'
import { useProtection } from '~/modules/documents/review/useProtection'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { languageName } from '~/packages/core/languages/languageName'
import { useObservable } from '~/shared/editor/observable'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { showToast } from '~/shared/ui/showToast'
import { useTextPart } from '~/shared/writing/editor/textState'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { RibbonPopover } from './RibbonPopover'

const languages = ['en-GB', 'en-US', 'nb', 'nn', 'sv', 'da', 'fi', 'de', 'fr', 'es', 'it', 'nl', 'pl', 'pt']

/** Spelling, style, length, and whether everybody can read it. */
export function ProofingTools() {
  const { t } = useTranslation('editor')
  const { editor, view, showPanel } = useDocumentEditor()
  const { checksSpelling, language } = useObservable(view)
  const check = () => {
    const issues = checkAccessibility(editor.state.doc)
    const [first] = issues
    if (!first) return showToast({ title: t('i18n.noAccessibilityIssuesFound', 'No accessibility issues found!') })
    showPanel('accessibility')
    const count = issues.length
    const more = count > 1 ? t('accessibility.more', ' and {{count}} more', { count: count - 1 }) : ''
    return showToast({
      kind: 'info',
      title: t('review.accessibility.issuesFound', 'Found {{count}} issue(s): {{first}}{{more}}', {
        count,
        first: first.text,
        more,
      }),
    })
  }
  return (
    <>
      <RibbonGroup label={t('ribbon.section.proofing', 'Proofing')} folded={{ icon: SpellCheck, below: 'full' }}>
        <RibbonButton
          icon={SpellCheck}
          label={t('ribbon.spelling', 'Spelling')}
          title={t('ribbon.spellingAndGrammar', 'Spelling and Grammar')}
          isActive={checksSpelling}
          onClick={() => view.set({ ...view.get(), checksSpelling: !checksSpelling })}
        />
        <RibbonButton
          icon={SpellCheck2}
          label={t('mobileTopBar.grammarStyle', 'Grammar & style')}
          onClick={() => showPanel('style')}
        />
        <RibbonButton
          icon={Languages}
          label={t('review:assist.translate', 'Translate')}
          onClick={() => {
            showPanel('assist')
            translateMenu.set(true)
          }}
        />
        <RibbonPopover icon={ALargeSmall} label={t('ribbon.wordCount', 'Word Count')}>
          {() => <WordCount />}
        </RibbonPopover>
        <DropdownMenu
          entries={[
            { heading: t('ribbon.proofingLanguage', 'Proofing Language') },
            ...languages.map((code) => ({
              label: languageName(code),
              checked: code === language,
              onSelect: () => {
                view.set({ ...view.get(), language: code })
                showToast({
                  title: t('review.language.setTo', 'Language set to {{label}}', { label: languageName(code) }),
                })
              },
            })),
          ]}
          trigger={<RibbonButton icon={BookA} label={t('ribbon.language', 'Language')} caret={ChevronDown} />}
        />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.accessibility', 'Accessibility')}>
        <RibbonButton
          icon={Accessibility}
          label={t('ribbon.checkAccessibility', 'Check Accessibility')}
          onClick={check}
        />
      </RibbonGroup>
    </>
  )
}

/** How much is written, and how much of it is chosen. */
function WordCount() {
  const { t, i18n } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const { count: pages } = useObservable(editor.storage.pageBreakSpacer.pages)
  const { doc, selection } = useTextPart(editor, (state) => state)
  const lettersOf = (words: string) => words.replaceAll(/\s/g, '').length
  const chosen = doc.textBetween(selection.from, selection.to, ' ', ' ')
  const rows: [string, number, number?][] = [
    [t('status.wordsLabel', 'Words'), countWordsOf(doc), wordsIn(chosen)],
    [t('wordCount.letters', 'Characters without spaces'), lettersOf(doc.textContent), lettersOf(chosen)],
    [t('wordCount.signs', 'Characters with spaces'), doc.textContent.length, chosen.length],
    [t('wordCount.pages', 'Pages'), pages],
  ]
  const number = new Intl.NumberFormat(i18n.language)
  return (
    <table className="tnum text-sm">
      {!selection.empty && (
        <thead className="text-xs text-muted-foreground">
          <tr>
            <td aria-hidden />
            <th scope="col" className="ps-6 text-end font-medium">
              {t('wordCount.chosen', 'Selected')}
            </th>
            <th scope="col" className="ps-6 text-end font-medium">
              {t('wordCount.all', 'All')}
            </th>
          </tr>
        </thead>
      )}
      <tbody>
        {rows.map(([label, all, selected]) => (
          <tr key={label}>
            <th scope="row" className="py-1 text-start font-normal text-muted-foreground">
              {label}
            </th>
            {!selection.empty && (
              <td className="ps-6 text-end font-medium">{selected === undefined ? '' : number.format(selected)}</td>
            )}
            <td className="ps-6 text-end font-medium">{number.format(all)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/** Who may change the document, and how it opens. */
export function ProtectionTools() {
  const { t } = useTranslation('editor')
  const { setMode } = useDocumentEditor()
  const { isProtected, opensReadOnly, isReady, mayProtect, change } = useProtection()
  return (
    <RibbonGroup label={t('ribbon.section.protect', 'Protect')} folded={{ icon: Lock, below: 'full' }}>
      <RibbonButton
        icon={Lock}
        label={t('ribbon.protectDocument', 'Protect Document')}
        title={t('protect.help', 'Only its author and those who manage projects can change it')}
        isActive={isProtected}
        disabled={!isReady || !mayProtect}
        onClick={() =>
          change({ isProtected: !isProtected }, () =>
            showToast({
              title: isProtected
                ? t('protect.lifted', 'Everybody who may edit can change it again')
                : t('protect.done', 'Others can read it now, but not change it'),
            }),
          )
        }
      />
      <RibbonButton
        icon={PencilOff}
        label={t('ribbon.readOnly', 'Open Read-Only')}
        title={t('ribbon.alwaysOpenReadOnly', 'Always Open Read-Only')}
        isActive={opensReadOnly}
        disabled={!isReady}
        onClick={() =>
          change({ opensReadOnly: !opensReadOnly }, () => {
            if (opensReadOnly) return showToast({ title: t('protect.opensToWrite', 'It opens for editing again') })
            setMode('viewing')
            return showToast({ title: t('i18n.documentSetToReadOnly', 'Document set to read-only') })
          })
        }
      />
    </RibbonGroup>
  )
}

const drawings = finderOf('imageResize')

/** Shows the text without what was drawn by hand. */
export function InkTools() {
  const { t } = useTranslation('editor')
  const { editor, view } = useDocumentEditor()
  const { hidesInk } = useObservable(view)
  const hasInk = useTextPart(editor, ({ doc }) => drawings(doc).some(({ node }) => node.attrs.drawingStrokes))
  return (
    <RibbonGroup label={t('ribbon.section.ink', 'Ink')} last>
      <RibbonButton
        icon={Eye}
        label={t('ribbon.hideInk', 'Hide Ink')}
        isActive={hidesInk}
        disabled={!hasInk}
        onClick={() => view.set({ ...view.get(), hidesInk: !hidesInk })}
      />
    </RibbonGroup>
  )
}
