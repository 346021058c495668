import { useEffect, useRef, useState } from 'react'

const rest = 200

/** For a field that searches while somebody types: hands the text on once they pause. */
export function useSettledText(value: string, onChange: (text: string) => void) {
  /** Undefined while nothing is being typed. */
  const [typed, setTyped] = useState<string>()
  /** Handed on, and still shown for the space at its end: the next word follows there. */
  const [ended, setEnded] = useState<string>()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const type = (text: string) => {
    setTyped(text)
    setEnded(undefined)
    clearTimeout(timer.current)
    const settle = () => {
      onChange(text)
      setTyped(undefined)
      setEnded(text)
    }
    timer.current = setTimeout(settle, text ? rest : 0)
  }
  return { value: typed ?? (ended?.trim() === value ? ended : value), onChange: type }
}
