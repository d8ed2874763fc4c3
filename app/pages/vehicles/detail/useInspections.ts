import type { Ref } from 'vue'
import { Company } from '@api/models/accounts'
import type { Inspection, Vehicle } from '@api/models/vehicles'
import { useAction } from '@/core/screen/action'
import { openDialog } from '@/core/screen/dialogs'
import { askToDelete } from '@/core/screen/questions'
import { withInspection, withoutInspection } from './inspections'

/** The inspections of a motorcycle, which are a part of its record. */
export function useInspections(vehicle: Ref<Vehicle | undefined>) {
  /** Starts from what stands on the server now: colleagues inspect too. */
  async function change(changed: (stored: Inspection[]) => Inspection[]) {
    const { id } = vehicle.value!
    const stored = await Company.vehicles.findById({ fk: id })
    const { inspections } = await Company.vehicles.updateById(
      { fk: id },
      { inspections: changed(stored.inspections ?? []) },
    )
    vehicle.value = { ...vehicle.value!, inspections }
  }

  const open = (inspection?: Inspection) =>
    openDialog(() => import('./InspectionModal.vue'), {
      inspection,
      save: (typed: Inspection) => change((stored) => withInspection(stored, typed)),
    })

  const { run: removeIt } = useAction(
    (inspection: Inspection) => change((stored) => withoutInspection(stored, inspection)),
    { done: 'INSPECTIONS.INSPECTION_DELETED' },
  )
  const remove = async (inspection: Inspection) => (await askToDelete('ALERTS.TEXT_16')) && removeIt(inspection)

  return { open, remove }
}
