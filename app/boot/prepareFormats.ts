/**
 * With the first number and the first day that it writes a browser loads what it knows of them, which takes a phone a
 * moment. It has nothing else to do while scripts are on their way, unless it draws a design.
 */
export function prepareFormats(): void {
  const prepare = () => {
    ;(1000).toLocaleString()
    new Date().toLocaleDateString()
  }
  if (window.__zorvexFirstDrawing) void window.__zorvexFirstDrawing.then(prepare)
  else setTimeout(prepare)
}
