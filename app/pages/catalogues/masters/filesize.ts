const units = ['bytes', 'KB', 'MB', 'GB', 'TB', 'PB']

/** A number of bytes in the largest unit that it fills: "13 MB". */
export function filesize(bytes: unknown, decimals = 0): string {
  let value = typeof bytes === 'string' && bytes.trim() ? Number(bytes) : bytes
  if (typeof value !== 'number' || !Number.isFinite(value)) return '?'
  let unit = 0
  for (; value >= 1024 && unit < units.length - 1; unit++) value /= 1024
  return `${(value as number).toFixed(decimals)} ${units[unit]}`
}
