import { useQuery } from '@tanstack/react-query'
import { Languages, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useObservable } from '~/shared/editor/observable'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Textarea } from '~/shared/ui/Textarea'
import { withFoldersBelow } from '~/shared/records/withFoldersBelow'
import { useTextPart } from '~/shared/writing/editor/textState'
import { assistRequest, translation, wishes } from './assistRequest'
import { knowledgeFoldersQuery } from './knowledgeFolders'
import { type Range, passageAt, textOf } from './passage'
import { Proposal } from './Proposal'
import { type KnowledgeChunk, retrieveKnowledgeContext } from './retrieveKnowledgeContext'
import { translateMenu } from './translateMenu'
import { TranslatedCopy } from './TranslatedCopy'
import { useAiTextStream } from './useAiTextStream'

const languages = ['en', 'no', 'sv', 'da', 'de', 'fr', 'es', 'it', 'ar']

/** AI lends a hand with the paragraph at the caret, or with the chosen text. */
export function AssistPanel() {
  const { t, i18n } = useTranslation('review')
  const isTranslating = useObservable(translateMenu)
  const { editor, project } = useDocumentEditor()
  const stream = useAiTextStream()
  const [wish, setWish] = useState('')
  const [asked, setAsked] = useState<Range & { isQuestion: boolean }>()
  const [knowledge, setKnowledge] = useState<KnowledgeChunk[]>([])
  const [chosen, setChosen] = useState<string[]>([])
  const [copyLanguage, setCopyLanguage] = useState<string>()
  const { data: folders = [] } = useQuery(knowledgeFoldersQuery(project.workspace_id))
  const excerpt = useTextPart(editor, (state) => textOf(state.doc, passageAt(state)).slice(0, 200))
  const names = new Intl.DisplayNames([i18n.language], { type: 'language' })
  const nameOf = (language: string) => names.of(language) ?? language

  async function ask(task: string, isQuestion = false): Promise<void> {
    const range = passageAt(editor.state)
    const text = textOf(editor.state.doc, range)
    stream.reset()
    setKnowledge([])
    setAsked({ ...range, isQuestion })
    const known = await retrieveKnowledgeContext(isQuestion ? task : text, withFoldersBelow(folders, chosen))
    setKnowledge(known)
    stream.send(assistRequest(task, text, known))
  }
  const drop = () => {
    stream.reset()
    setAsked(undefined)
  }
  const toLanguage = (choose: (language: string) => void) =>
    languages.map((language) => ({ label: nameOf(language), onSelect: () => choose(language) }))

  if (copyLanguage) {
    return (
      <TranslatedCopy language={copyLanguage} name={nameOf(copyLanguage)} onClose={() => setCopyLanguage(undefined)} />
    )
  }
  if (asked) return <Proposal {...{ stream, knowledge }} range={asked} isQuestion={asked.isQuestion} onClose={drop} />
  return (
    <div className="grid min-h-0 flex-1 content-start gap-5 overflow-y-auto px-4 pb-4">
      <section className="grid gap-2">
        <p className="line-clamp-3 border-s-2 border-purple-text ps-3 text-sm text-muted-foreground">
          {excerpt || t('assist.empty', 'An empty paragraph')}
        </p>
        <div className="flex flex-wrap gap-1.5">
          {(
            [
              ['improve', t('assist.improve', 'Improve')],
              ['shorten', t('assist.shorten', 'Shorten')],
              ['expand', t('assist.expand', 'Expand')],
              ['grammar', t('assist.grammar', 'Correct mistakes')],
            ] as const
          ).map(([key, label]) => (
            <Button key={key} size="sm" disabled={!excerpt.trim()} onClick={() => void ask(wishes[key])}>
              {label}
            </Button>
          ))}
          <DropdownMenu
            align="start"
            isOpen={isTranslating}
            onOpenChange={translateMenu.set}
            trigger={
              <Button size="sm" icon={Languages}>
                {t('assist.translate', 'Translate')}
              </Button>
            }
            entries={[
              {
                label: t('assist.translateText', 'This text'),
                disabled: !excerpt.trim(),
                entries: toLanguage((language) => void ask(translation(language))),
              },
              { label: t('assist.translateCopy', 'Whole document, as a copy'), entries: toLanguage(setCopyLanguage) },
            ]}
          />
        </div>
      </section>
      <form action={() => void ask(wish.trim(), true)} className="grid gap-3">
        <Textarea
          label={t('assist.wish', 'Ask for something else')}
          placeholder={t('assist.wishExample', 'Write a closing paragraph for the shops')}
          value={wish}
          onChange={setWish}
        />
        {folders.length > 0 && (
          <MultiSelect
            label={t('assist.folders', 'Use what the company knows')}
            placeholder={t('assist.chooseFolders', 'Choose folders')}
            options={folders.map(({ id, name }) => ({ value: id, label: name }))}
            value={chosen}
            onChange={setChosen}
          />
        )}
        <div>
          <Button type="submit" variant="primary" size="sm" icon={Sparkles} disabled={!wish.trim()}>
            {t('assist.ask', 'Ask AI')}
          </Button>
        </div>
      </form>
    </div>
  )
}
