import { useFeatures } from './featureContext'

/** Where a record has its page; undefined for a kind that has none. */
export function useRecordAddress() {
  const { records } = useFeatures()
  return (kind: string, id: string): string | undefined => records.find((record) => record.kind === kind)?.href(id)
}
