const kilo = 1024

/** "980 B", "1.5 KB", "2.0 MB", "1.00 GB", with the decimal sign of the language. */
export function formatBytes(bytes = 0, language = 'en'): string {
  const write = (amount: number, digits: number) =>
    amount.toLocaleString(language, { minimumFractionDigits: digits, maximumFractionDigits: digits })
  if (bytes < kilo) return `${bytes} B`
  if (bytes < kilo ** 2) return `${write(bytes / kilo, 1)} KB`
  if (bytes < kilo ** 3) return `${write(bytes / kilo ** 2, 1)} MB`
  return `${write(bytes / kilo ** 3, 2)} GB`
}
