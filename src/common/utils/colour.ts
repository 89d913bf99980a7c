/** Red, green and blue of a colour text, "#0bc" and "rgb(0, 187, 204)" alike; black where there is none. */
export function readColour(text = ''): [number, number, number] {
  const [, hex = ''] = /^#([\da-f]{3,8})$/i.exec(text.trim()) ?? []
  const parts = hex
    ? (hex.length < 6 ? [...hex].map((digit) => digit + digit) : (hex.match(/../g) ?? [])).map((part) => parseInt(part, 16))
    : (text.match(/[\d.]+/g) ?? []).map(Number)
  const [red = 0, green = 0, blue = 0] = parts
  return [red, green, blue]
}
