/*
 * Sends cells to the AI gateway and passes on what comes back. streamSheetChat hands each piece to
 * its caller at once, while summarizeSheetData gathers the whole answer before it shows it in a
 * toast. Both put errors into words through wordsOf and report them, so a failed request does not
 * reject their promises.
 */
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { AIGatewayError, NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { languageOfTag } from '~/packages/core/languages/formats'
import { translations } from '~/packages/core/translations'
import { closeToast, showToast } from '~/shared/ui/showToast'

export type SheetChatMessage = { role: 'system' | 'user' | 'assistant'; content: string }

/**
 * A function, so that the text is looked up in the language of the moment and not in that of the
 * module's loading.
 */
const signIn = () => translations.t('common:aiSummarize.signInRequired', 'Please sign in to use AI features')

/** What went wrong, in words for the person. */
function wordsOf(error: unknown, otherwise: string): string {
  if (error instanceof AIGatewayError) {
    // The two special cases come first, since the last line of this block would otherwise show the
    // gateway's own message for them.
    if (error.type === 'auth_error') return signIn()
    if (error instanceof NoAIProviderError)
      return translations.t('common:aiSummarize.noProvider', 'AI is not available here yet')
    return error.message || translations.t('common:aiSummarize.requestFailed', 'AI request failed')
  }
  // An Error with an empty message falls through to `otherwise`, as does anything thrown that is
  // no Error.
  return (error instanceof Error && error.message) || otherwise
}

type Chat = {
  messages: SheetChatMessage[]
  cellContext?: string
  signal?: AbortSignal
  /**
   * Gets the new piece alone, not the answer so far, so the caller has to join them.
   */
  onChunk: (piece: string) => void
  onDone: () => void
  onError: (message: string) => void
}

/** Streams one answer about the cells. */
export async function streamSheetChat({
  messages,
  cellContext,
  signal,
  onChunk,
  onDone,
  onError,
}: Chat): Promise<void> {
  const context: SheetChatMessage[] = cellContext
    ? [{ role: 'system', content: `Here is some context from the user's spreadsheet:\n${cellContext}` }]
    : []
  try {
    for await (const piece of createAIGatewayClient().stream({
      feature: 'ask-about-sheet',
      messages: [...context, ...messages],
      signal,
      isChat: true,
    }))
      onChunk(piece)
    onDone()
  } catch (error) {
    // An error after an abort ends the answer like any other end, so stopping shows no warning and
    // the pieces already handed over stand.
    if (signal?.aborted) return onDone()
    onError(wordsOf(error, translations.t('sheets:assistant.notReached', 'Failed to connect to AI service')))
  }
  return undefined
}

const wish =
  'Summarize this spreadsheet data concisely. Highlight key statistics, patterns, and notable values. Keep it under 200 words.'

/** Sums up cells in a toast, without opening anything. */
export async function summarizeSheetData(data: string): Promise<void> {
  const { t } = translations
  const id = crypto.randomUUID()
  showToast({
    id,
    kind: 'info',
    title: t('common:aiSummarize.analyzing', 'AI is analyzing your data...'),
    duration: 30_000,
  })
  try {
    let summary = ''
    // The request itself is in English, so the language of the answer has to be asked for.
    const told = `${wish} Write in the language "${languageOfTag(translations.language)}".`
    const messages = [{ role: 'user' as const, content: `${told}\n\nData:\n${data}` }]
    for await (const piece of createAIGatewayClient().stream({ feature: 'ask-about-sheet', messages })) summary += piece
    // Closed here and in the catch, or the waiting toast would stand beside the result until its
    // own time runs out.
    closeToast(id)
    // Blanks alone count as no summary. Bold marks and the signs of headings are taken out: "##
    // Sales **up**" becomes "Sales up".
    if (summary.trim())
      showToast({
        title: t('common:aiSummarize.summaryLabel', '✨ AI Summary'),
        // A toast shows plain words.
        text: summary.trim().replaceAll(/\*\*|^#+ /gm, ''),
        duration: 15_000,
      })
    else showToast({ kind: 'info', title: t('common:aiSummarize.noSummary', 'AI returned no summary') })
  } catch (error) {
    closeToast(id)
    const title = wordsOf(error, t('common:aiSummarize.summarizeFailed', 'Failed to summarize'))
    showToast({ kind: 'error', title })
  }
}
