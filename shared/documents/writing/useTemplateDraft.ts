import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { joined, onPaper, sourceOf, usualHtml, withText, type Source } from '~/shared/documents/documentSource'
import { documentTypes, type DocumentType } from '~/shared/documents/documentTypes'
import { defaultSetId } from '~/shared/documents/templateSets'
import { useForm } from '~/shared/records/useForm'
import { showToast } from '~/shared/ui/showToast'
import { readTemplateFile } from './readTemplateFile'
import { askForTemplateEdit, changedPassages, lostPlaceholders, mapAiTemplateError, type Passage } from './templateAi'

export type TemplateBeginning = { name: string; description: string; type: DocumentType; html: string }

type Answer = { before: string; after: string; lost: string[]; passages: Passage[] }

/** A template while somebody writes it: by hand, from a file, and with the help of AI. */
export function useTemplateDraft(beginning: TemplateBeginning, styleId = defaultSetId) {
  const { t } = useTranslation('papers')
  const [first] = useState(() => sourceOf(beginning.html))
  /** What only dresses the text, which nobody wants to read. */
  const [dress, setDress] = useState<Source>(first)
  const form = useForm(
    {
      name: beginning.name,
      description: beginning.description,
      type: beginning.type,
      text: first.text,
      isDefault: false,
    },
    ({ name, text }) => ({
      name: !name.trim() && t('nameless', 'Give it a name'),
      text: !text.trim() && t('empty', 'Write something first'),
    }),
  )
  const { values, change } = form
  const [formerTexts, setFormerTexts] = useState<string[]>([])
  const [answer, setAnswer] = useState<Answer>()

  async function loadTemplateFile(file: File | undefined): Promise<void> {
    if (!file) return
    const loaded = await readTemplateFile(file)
    if (!loaded) {
      return showToast({
        kind: 'error',
        title: t('i18n.pleaseUploadAnHtmlOrTxt', 'Please upload an HTML or TXT file. For DOCX/PDF, use AI conversion.'),
        text: t('paperFiles', 'Contracts in Word or PDF are imported under Sign, as agreement templates.'),
      })
    }
    const source = sourceOf(loaded.kind === 'html' ? loaded.html : onPaper(loaded.html, styleId))
    const { name, text } = values
    setDress(source)
    setAnswer(undefined)
    change({ name: loaded.name, text: source.text })
    showToast({
      title:
        loaded.kind === 'html'
          ? t('i18n.htmlFileLoaded', 'HTML file loaded')
          : t('i18n.textFileLoaded', 'Text file loaded'),
      action:
        name || text
          ? {
              label: t('common:undo', 'Undo'),
              onClick: () => {
                setDress(dress)
                change({ name, text })
              },
            }
          : undefined,
    })
  }

  /** Where nothing stands yet, a whole document is written. */
  const write = useMutation({
    mutationFn: async (prompt: string) => {
      try {
        const written = await callFunction('generate-template', { prompt, documentType: values.type })
        return { ...written, source: sourceOf(withText(usualHtml(values.type, styleId), written.html)) }
      } catch (error) {
        throw mapAiTemplateError(error)
      }
    },
    onSuccess: ({ source, is_plain }) => {
      setDress(source)
      change({ text: source.text })
      showToast({
        title: t('written', 'Template written — review the preview, then save'),
        text: is_plain
          ? t('ai.plain', 'No AI provider is connected. This is a plain document with your words')
          : undefined,
      })
    },
    onError: (error) =>
      showToast({ kind: 'error', title: error.message || t('i18n.aiTemplateFailed', 'AI update failed') }),
    meta: { tellsFailure: true },
  })
  const take = (before: string, after: string) => {
    setFormerTexts((former) => [...former, before])
    setAnswer({ before, after, lost: [], passages: changedPassages(before, after) })
    change({ text: after })
    showToast({ title: t('i18n.aiTemplateUpdated', 'Template updated — review the preview, then save') })
  }
  const ask = useMutation({
    mutationFn: async (instruction: string) => {
      const { text: html, type, name } = values
      const documentLabel = documentTypes[type].label.english || name
      try {
        return { html, after: await askForTemplateEdit({ html, instruction, documentType: type, documentLabel }) }
      } catch (error) {
        throw mapAiTemplateError(error)
      }
    },
    onSuccess: ({ html: before, after }) => {
      if (values.text !== before) {
        return showToast({
          kind: 'info',
          title: t('changedMeanwhile', 'The text has changed meanwhile'),
          text: t('keptOwn', 'Your own text stays. Ask again if you still want it'),
        })
      }
      const lost = lostPlaceholders(before, after)
      // What is left out is taken over only by somebody who knows.
      if (lost.length > 0) setAnswer({ before, after, lost, passages: [] })
      else take(before, after)
    },
    onError: (error) =>
      showToast({ kind: 'error', title: error.message || t('i18n.aiTemplateFailed', 'AI update failed') }),
    meta: { tellsFailure: true },
  })
  return {
    ...form,
    html: joined({ ...dress, text: values.text }),
    isChanged:
      values.text !== first.text ||
      values.name !== beginning.name ||
      values.description !== beginning.description ||
      values.type !== beginning.type ||
      values.isDefault,
    loadTemplateFile,
    ask: values.text.trim() ? ask : write,
    /** What the last answer has changed, or would leave out. */
    answer: answer && {
      lost: answer.lost,
      passages: answer.passages,
      take: () => take(values.text, answer.after),
      refuse: () => setAnswer(undefined),
    },
    stepBack:
      formerTexts.length > 0
        ? () => {
            change({ text: formerTexts.at(-1)! })
            setFormerTexts(formerTexts.slice(0, -1))
            setAnswer(undefined)
          }
        : undefined,
  }
}

export type TemplateDraft = ReturnType<typeof useTemplateDraft>
