import { useEffect, useState } from 'react'
import { firstQuiet } from '~/packages/db/firstQuiet'

let hasPainted = false

/** True from a moment after the first page stands: what only listens, or is rarely there, must not hold it up. */
export function usePainted(): boolean {
  const [isPainted, setPainted] = useState(hasPainted)
  useEffect(() => {
    void firstQuiet().then(() => {
      hasPainted = true
      setPainted(true)
    })
  }, [])
  return isPainted
}
