import { AttachmentList } from './AttachmentList'

export default function AttachmentListExamples() {
  const attachments = [
    { filename: 'broken-bowl.png', url: '/icons/icon-192.png', size: 48_000 },
    { filename: 'order-2068.pdf', url: '/favicon.svg', size: 212_000 },
  ]
  return <AttachmentList attachments={attachments} bucket="assets" />
}
