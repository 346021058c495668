import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { closestArticles } from './closestArticles'
import { useHelpArticles } from './useHelpArticles'

/** Asks one question of the help articles. The answer names those that it is taken from. */
export function useHelpArticleQuestion() {
  const { t } = useTranslation('help')
  const workspaceId = useWorkspaceId()
  const { articles, context } = useHelpArticles()
  return useMutation({
    mutationFn: async (question: string) => {
      const offered = closestArticles(question, articles, context, t)
      const { response, ...found } = await callFunction('help-article-query', {
        question,
        workspaceId,
        articles: offered,
      })
      if (!response) throw new Error(t('question.empty', 'No response from AI service'))
      return { question, answer: response, ...found, timestamp: new Date().toISOString() }
    },
    meta: { tellsFailure: true },
  })
}
