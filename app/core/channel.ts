export interface Topic {
  collectionName: string
  companyId?: number
  modelId?: number
  method: 'POST' | 'PUT'
}

export const openChannel = () => {}
export const closeChannel = () => {}
