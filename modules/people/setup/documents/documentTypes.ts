import { FileSignature, Handshake, HouseWifi, Lock, Mail, Plane, type LucideIcon } from 'lucide-react'
import type { HrDocumentType } from '~/packages/core/people/hrDocuments'
import { text, type Text } from '~/packages/core/text'

/** What each document of HR is called and good for. */
export const documentTypes: Record<HrDocumentType, { label: Text; use: Text; icon: LucideIcon }> = {
  employment_contract: {
    label: text('hrSetup:doc.contract', 'Employment contract'),
    use: text('hrSetup:doc.contractUse', 'Work, pay, leave and notice'),
    icon: FileSignature,
  },
  offer_letter: {
    label: text('hrSetup:doc.offer', 'Offer letter'),
    use: text('hrSetup:doc.offerUse', 'For somebody you want to hire'),
    icon: Mail,
  },
  confidentiality: {
    label: text('hrSetup:doc.confidentiality', 'Confidentiality agreement'),
    use: text('hrSetup:doc.confidentialityUse', 'What stays in the company'),
    icon: Lock,
  },
  leave_policy: {
    label: text('hrSetup:doc.leave', 'Leave policy'),
    use: text('hrSetup:doc.leaveUse', 'How people ask for leave, and call in sick'),
    icon: Plane,
  },
  remote_work: {
    label: text('hrSetup:doc.remote', 'Home office policy'),
    use: text('hrSetup:doc.remoteUse', 'Days at home and equipment'),
    icon: HouseWifi,
  },
  conduct: {
    label: text('hrSetup:doc.conduct', 'Code of conduct'),
    use: text('hrSetup:doc.conductUse', 'How people treat each other'),
    icon: Handshake,
  },
}

/** The name of a kind of document; one that another system has brought along shows its own code. */
export const documentLabel = (type: string): Text =>
  documentTypes[type as HrDocumentType]?.label ?? { key: '', english: type }
