/**
 * Where a person's file is stored: in their own folder, under a name that says what it is and that no other file has.
 * Storage takes only plain letters.
 */
export function userAssetStorageKey(userId: string, fileName: string): string {
  const [, name = '', ending = ''] = /^(.*?)(\.\w{1,8})?$/s.exec(fileName.normalize('NFKD')) ?? []
  const plain = name
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^\w-]+/g, '-')
    .replace(/^-+|(?<!-)-+$/g, '')
  const random = crypto.randomUUID().slice(0, 8)
  return `${userId}/${plain.slice(0, 80) || 'file'}-${random}${ending.toLowerCase()}`
}
