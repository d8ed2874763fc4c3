import { openDialog } from '@/core/screen/dialogs'
import type { ReceptionTemplate } from '@api/models/services'

export interface SavedTemplates {
  /** All of the workshop's templates, as they are stored now. */
  data: ReceptionTemplate[]
  savedId: string
}

/** Makes a reception checklist of the workshop's own, or changes the one given. */
export async function openTemplateForm(template?: ReceptionTemplate): Promise<SavedTemplates | undefined> {
  return openDialog(() => import('./CheckupTemplateForm.vue'), { template })
}
