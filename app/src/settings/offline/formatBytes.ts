const kilo = 1024

/** "980 B", "1.5 KB", "2.0 MB", "1.00 GB". */
export function formatBytes(bytes = 0): string {
  if (bytes < kilo) return `${bytes} B`
  if (bytes < kilo ** 2) return `${(bytes / kilo).toFixed(1)} KB`
  if (bytes < kilo ** 3) return `${(bytes / kilo ** 2).toFixed(1)} MB`
  return `${(bytes / kilo ** 3).toFixed(2)} GB`
}
