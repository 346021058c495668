import type { Editor } from '@tiptap/core'
import { ChevronDown, ChevronUp } from 'lucide-react'
import { type KeyboardEvent, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { showToast } from '~/shared/ui/showToast'
import { useTextPart } from '~/shared/writing/editor/textState'
import { replaceAllMatches, replaceCurrentMatch, searchOf, searchText, stepToMatch } from './findInText'

/** Searching in a text, and putting other words in the place of what was found. The search ends with these fields. */
export function FindFields({ editor }: { editor: Editor }) {
  const { t } = useTranslation('writing')
  const [rules, setRules] = useState({ query: '', matchCase: false, wholeWords: false })
  const [words, setWords] = useState('')
  const count = useTextPart(editor, (state) => searchOf(state)?.matches.length ?? 0)
  const current = useTextPart(editor, (state) => searchOf(state)?.current ?? -1)
  useEffect(
    () => () => {
      if (!editor.isDestroyed) searchText(editor, undefined)
    },
    [editor],
  )

  const change = (next: Partial<typeof rules>) => {
    setRules({ ...rules, ...next })
    searchText(editor, { ...rules, ...next })
  }
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return
    event.preventDefault()
    stepToMatch(editor, event.shiftKey ? -1 : 1)
  }
  const replaceAll = () => {
    const replaced = replaceAllMatches(editor, words)
    showToast({
      title: t('find.replaced', 'Replaced {{count}}', { count: replaced }),
      action: { label: t('common:undo', 'Undo'), onClick: () => void editor.commands.undo() },
    })
  }
  return (
    <div className="grid gap-3">
      <div className="flex items-center gap-1">
        <div className="min-w-0 flex-1">
          <Input
            size="sm"
            autoFocus
            aria-label={t('find.find', 'Find')}
            placeholder={t('find.find', 'Find')}
            value={rules.query}
            onChange={(query) => change({ query })}
            onKeyDown={press}
            suffix={
              rules.query && (
                <output className="tnum whitespace-nowrap">
                  {count
                    ? t('find.place', '{{current}} of {{count}}', { current: current + 1, count })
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
          disabled={!count}
          onClick={() => stepToMatch(editor, -1)}
        />
        <IconButton
          size="sm"
          icon={ChevronDown}
          label={t('find.next', 'Next match')}
          disabled={!count}
          onClick={() => stepToMatch(editor, 1)}
        />
      </div>
      <div className="flex flex-wrap gap-x-4 gap-y-2">
        <Checkbox
          label={t('find.matchCase', 'Match case')}
          value={rules.matchCase}
          onChange={(matchCase) => change({ matchCase })}
        />
        <Checkbox
          label={t('find.wholeWords', 'Whole words')}
          value={rules.wholeWords}
          onChange={(wholeWords) => change({ wholeWords })}
        />
      </div>
      {editor.isEditable && (
        <>
          <Input
            size="sm"
            aria-label={t('find.with', 'Replace with')}
            placeholder={t('find.with', 'Replace with')}
            value={words}
            onChange={setWords}
          />
          <div className="flex gap-2">
            <Button size="sm" disabled={!count} onClick={() => replaceCurrentMatch(editor, words)}>
              {t('find.replace', 'Replace')}
            </Button>
            <Button size="sm" disabled={!count} onClick={replaceAll}>
              {t('find.replaceAll', 'Replace all')}
            </Button>
          </div>
        </>
      )}
    </div>
  )
}
