import { BookOpen, Contact, FileText, Images, Phone, Sparkles, WandSparkles, type LucideIcon } from 'lucide-react'
import { formatAIOperationName, type AiCategory } from '~/packages/core/ai/aiOperations'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export const featureCategoryIcons: Record<AiCategory, LucideIcon> = {
  'High-Value Generation': WandSparkles,
  'Voice & Communication': Phone,
  'Document Generation': FileText,
  'Knowledge & Ingestion': BookOpen,
  'Standard AI Operations': Sparkles,
  'Assets & DAM': Images,
  'CRM & Data': Contact,
}

/** For functions whose own names tell people little. */
const names: Record<string, string | undefined> = {
  'ai-ad-optimizer': 'Advise on Ads',
  'answer-text': 'Answer Texts',
  'brand-hub-asset-ai': 'Describe Brand Files',
  'dam-tag-operations': 'Tag Files',
  'draft-for-task': 'Draft for Tasks',
  'help-article-query': 'Answer in the Help',
  'help-assistant': 'Answer in the Help Chat',
  'knowledge-ask': 'Answer from Knowledge',
  'lead-call': 'Answer Calls',
  'mail-ai': 'Write Mail',
  'notetaker-ask': 'Answer about Meetings',
  'process-recording': 'Write Meeting Notes',
  'project-task-advisor': 'Advise on Tasks',
  'read-document': 'Write Down Recordings',
  'read-inbox-item': 'Read Bills',
  'review-mailbox': 'Review Mail',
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
