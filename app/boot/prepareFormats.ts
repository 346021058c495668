/**
 * With the first number and the first day that it writes a browser loads what it knows of them, which takes a phone a
 * moment. It has nothing else to do while scripts are on their way.
 */
export function prepareFormats(): void {
  setTimeout(() => {
    ;(1000).toLocaleString()
    new Date().toLocaleDateString()
  })
}
