/**
 * What all code of a process shares, by its name. An older version of a function brings modules of its own, whose state would
 * otherwise begin anew.
 */
export function oneInstance<T extends object>(name: string, make: () => T): T {
  const key = Symbol.for(`zorvex: ${name}`)
  const held: T | undefined = Reflect.get(globalThis, key)
  if (held) return held
  const made = make()
  Reflect.set(globalThis, key, made)
  return made
}
