import { BookOpen, Contact, FileText, Images, Phone, Sparkles, WandSparkles, type LucideIcon } from 'lucide-react'
import type { AiCategory } from '~/packages/core/ai/aiOperations'

export const featureCategoryIcons: Record<AiCategory, LucideIcon> = {
  'High-Value Generation': WandSparkles,
  'Voice & Communication': Phone,
  'Document Generation': FileText,
  'Knowledge & Ingestion': BookOpen,
  'Standard AI Operations': Sparkles,
  'Assets & DAM': Images,
  'CRM & Data': Contact,
}
