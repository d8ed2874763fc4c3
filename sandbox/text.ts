/** A value as text of an HTML or XML document. */
export const escaped = (value: unknown) => String(value ?? '').replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

export const fullName = (person?: { name?: string; lastname?: string }) =>
  [person?.name, person?.lastname].filter(Boolean).join(' ')
