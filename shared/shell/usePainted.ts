import { useEffect, useState } from 'react'

let hasPainted = false

/** True from a moment after the first page stands: what only listens, or is rarely there, must not hold it up. */
export function usePainted(): boolean {
  const [isPainted, setPainted] = useState(hasPainted)
  useEffect(() => {
    const timer = setTimeout(() => {
      hasPainted = true
      setPainted(true)
    }, 1000)
    return () => clearTimeout(timer)
  }, [])
  return isPainted
}
