import { useEffect, useState } from 'react'

/** The points by which a total has just grown, for as long as their label takes to rise and fade. */
export function useBonus(total: number | undefined): number | undefined {
  const [seen, setSeen] = useState(total)
  useEffect(() => {
    if (total === seen) return undefined
    const timer = setTimeout(() => setSeen(total), seen === undefined ? 0 : 2400)
    return () => clearTimeout(timer)
  }, [total, seen])
  return seen !== undefined && total !== undefined && total > seen ? total - seen : undefined
}
