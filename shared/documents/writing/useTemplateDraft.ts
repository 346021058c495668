import { reasonOf } from '~/shared/notices/reasonOf'
import { showFailure } from '~/shared/notices/showFailure'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { joined, onPaper, sourceOf, usualHtml, withText, type Source } from '~/shared/documents/documentSource'
import { documentTypes, type DocumentType } from '~/shared/documents/documentTypes'
import { defaultSetId } from '~/shared/documents/templateSets'
import { useForm } from '~/shared/records/useForm'
import { showToast } from '~/shared/ui/showToast'
import { isPaper, readPaperWords, readTemplateFile, type LoadedTemplate } from './readTemplateFile'
import {
  askForTemplateEdit,
  changedPassages,
  layOutWords,
  lostPlaceholders,
  mapAiTemplateError,
  type Passage,
} from './templateAi'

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
  const [round, setRound] = useState(0)
  /** Another text in place of what stands in the field. */
  const put = (changed: { text: string; name?: string }) => {
    change(changed)
    setRound((count) => count + 1)
  }
  const [formerTexts, setFormerTexts] = useState<string[]>([])
  const [answer, setAnswer] = useState<Answer>()

  /** Puts a file in place of the text, and answers the new text. */
  function load({ kind, name: loadedName, html }: LoadedTemplate): string {
    const source = sourceOf(kind === 'html' ? html : onPaper(html, styleId))
    const { name, text } = values
    setDress(source)
    setAnswer(undefined)
    put({ name: loadedName, text: source.text })
    const undo = () => {
      setDress(dress)
      put({ name, text })
    }
    showToast({
      title:
        kind === 'html' ? t('i18n.htmlFileLoaded', 'HTML file loaded') : t('i18n.textFileLoaded', 'Text file loaded'),
      action: name || text ? { label: t('common:undo', 'Undo'), onClick: undo } : undefined,
    })
    return source.text
  }
  /** Takes the words of a paper, and has them laid out as a template. */
  const convert = useMutation({
    mutationFn: readPaperWords,
    onSuccess: (loaded) => ask.mutate({ instruction: layOutWords, html: load(loaded) }),
    meta: { failureTitle: t('fileNotRead', 'This file could not be read') },
  })
  async function loadTemplateFile(file: File | undefined): Promise<void> {
    if (!file) return
    const loaded = await readTemplateFile(file).catch((error: unknown) =>
      showFailure(error, t('fileNotRead', 'This file could not be read')),
    )
    if (loaded) return void load(loaded)
    if (/\.(html?|txt)$/i.test(file.name)) return
    showToast({
      kind: 'error',
      title: t('i18n.pleaseUploadAnHtmlOrTxt', 'Please upload an HTML or TXT file. For DOCX/PDF, use AI conversion.'),
      text: t('paperFiles', 'Contracts in Word or PDF are imported under Sign, as agreement templates.'),
      action: isPaper(file)
        ? { label: t('convert', 'Convert with AI'), onClick: () => convert.mutate(file) }
        : undefined,
    })
  }

  const write = useFirstText(values.type, styleId, (source) => {
    setDress(source)
    put({ text: source.text })
  })
  const take = (before: string, after: string) => {
    setFormerTexts((former) => [...former, before])
    setAnswer({ before, after, lost: [], passages: changedPassages(before, after) })
    put({ text: after })
    showToast({ title: t('i18n.aiTemplateUpdated', 'Template updated — review the preview, then save') })
  }
  const ask = useMutation({
    mutationFn: async ({ instruction, html = values.text }: { instruction: string; html?: string }) => {
      const { type, name } = values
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
          title: t('changedMeanwhile', 'The text has changed in the meantime'),
          text: t('keptOwn', 'Your own text stays. Ask again if you still want it'),
        })
      }
      const lost = lostPlaceholders(before, after)
      // What is left out is taken over only by somebody who knows.
      if (lost.length > 0) setAnswer({ before, after, lost, passages: [] })
      else take(before, after)
    },
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error) || t('i18n.aiTemplateFailed', 'AI update failed') }),
    meta: { tellsFailure: true },
  })
  return {
    ...form,
    /** Goes up whenever the text was replaced by anything but typing. */
    round,
    html: joined({ ...dress, text: values.text }),
    isChanged:
      values.text !== first.text ||
      values.name !== beginning.name ||
      values.description !== beginning.description ||
      values.type !== beginning.type ||
      values.isDefault,
    loadTemplateFile,
    ask: values.text.trim() ? ask : write,
    isConverting: convert.isPending || ask.isPending,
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
            put({ text: formerTexts.at(-1)! })
            setFormerTexts(formerTexts.slice(0, -1))
            setAnswer(undefined)
          }
        : undefined,
  }
}

export type TemplateDraft = ReturnType<typeof useTemplateDraft>

/** Where nothing stands yet, a whole document is written. */
function useFirstText(type: DocumentType, styleId: string, onWritten: (source: Source) => void) {
  const { t } = useTranslation('papers')
  return useMutation({
    mutationFn: async ({ instruction: prompt }: { instruction: string }) => {
      try {
        const written = await callFunction('generate-template', { prompt, documentType: type })
        return { ...written, source: sourceOf(withText(usualHtml(type, styleId), written.html)) }
      } catch (error) {
        throw mapAiTemplateError(error)
      }
    },
    onSuccess: ({ source, is_plain }) => {
      onWritten(source)
      showToast({
        title: t('written', 'Template generated! Review and customize it.'),
        text: is_plain
          ? t('ai.plain', 'AI is not available here yet. This is a plain document with your words')
          : undefined,
      })
    },
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error) || t('i18n.aiTemplateFailed', 'AI update failed') }),
    meta: { tellsFailure: true },
  })
}
