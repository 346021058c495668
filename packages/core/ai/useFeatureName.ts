import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatAIOperationName } from './aiOperations'

/** For functions whose own names tell people little. */
const names: Record<string, string | undefined> = {
  'ai-ad-optimizer': 'Advise on Ads',
  'answer-text': 'Answer SMS',
  'brand-hub-asset-ai': 'Describe Brand Files',
  'dam-tag-operations': 'Tag Files',
  'draft-for-task': 'Draft for Tasks',
  'help-article-query': 'Answer in the Help',
  'help-assistant': 'Answer in the Help Chat',
  'knowledge-ask': 'Answer from Knowledge',
  'lead-call': 'Answer Calls',
  'mail-ai': 'Write Emails',
  'notetaker-ask': 'Answer about Meetings',
  'process-recording': 'Write Meeting Notes',
  'project-task-advisor': 'Advise on Tasks',
  'read-document': 'Write Down Recordings',
  'read-inbox-item': 'Read Bills',
  'review-mailbox': 'Review Emails',
  'run-automation': 'Decide in Automations',
  'send-campaign': 'Translate Campaigns',
  'webchat-ai': 'Answer Website Chats',
  'workflow-ai-generate': 'Build Automations',
}

/** What AI did, in the language of the reader. English names follow from those of the functions. */
export function useFeatureName() {
  const { t } = useTranslation('aiSavings')
  return (feature: string) => t(`features.${feature}`, names[feature] ?? formatAIOperationName(feature))
}
