import { useEffect, useRef, useState } from 'react'

/** One question to the AI at a time, which its person can give up. */
export function useWriting() {
  const current = useRef<symbol>(undefined)
  const [isWriting, setWriting] = useState(false)
  const stop = () => {
    current.current = undefined
    setWriting(false)
  }
  useEffect(
    () => () => {
      current.current = undefined
    },
    [],
  )
  return {
    isWriting,
    stop,
    /** What comes back; undefined once nobody waits for it any more. */
    async ask<Answer>(work: () => Promise<Answer>): Promise<Answer | undefined> {
      const own = Symbol('question')
      current.current = own
      setWriting(true)
      try {
        const answer = await work()
        return current.current === own ? answer : undefined
      } catch (error) {
        if (current.current === own) throw error
        return undefined
      } finally {
        if (current.current === own) stop()
      }
    },
  }
}
