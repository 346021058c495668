import { text, type Text } from '~/packages/core/text'

const types: Record<string, Text> = {
  design_export: text('essentials:approvals.designExport', 'Export a design'),
  design_download: text('essentials:approvals.designDownload', 'Download a design'),
  design_share: text('essentials:approvals.designShare', 'Share a design'),
  design_distribute: text('essentials:approvals.designDistribute', 'Post a design on other platforms'),
  design_duplicate: text('essentials:approvals.designDuplicate', 'Copy a design'),
  design_print: text('essentials:approvals.designPrint', 'Print a design'),
  deal_discount: text('essentials:approvals.dealDiscount', 'Give a discount'),
  bill: text('essentials:approvals.payBill', 'Pay a bill'),
  leave: text('essentials:approvals.leave', 'Take time off'),
  timesheet: text('essentials:approvals.handInWeek', 'Hand in week'),
  automation: text('essentials:approvals.goAhead', 'Go ahead'),
  task_status: text('essentials:approvals.taskStatus', 'Move a task on'),
  asset_share: text('essentials:approvals.assetShare', 'Share files'),
  file_download: text('essentials:approvals.fileDownload', 'Download a file'),
  file_share: text('essentials:approvals.fileShare', 'Share a file'),
  file_print: text('essentials:approvals.filePrint', 'Print a file'),
}

/** What somebody wants to do; a type from elsewhere reads as it is written. */
export function approvalTypeLabel(type: string): Text {
  const words = type.replace(/[\s_-]+/g, ' ').trim()
  return types[type] ?? { key: '', english: words.charAt(0).toUpperCase() + words.slice(1) }
}
