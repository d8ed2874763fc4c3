/*
 * Defines the questions of a motorcycle inspection and the bands that turn a battery voltage into
 * a charge. A question pairs a key and a label with either button answers, which `choices` builds
 * from labels in order, or the voltage slider. The answer sets are single objects shared between
 * questions, front and rear parts alike, so a change to one reaches every question that uses it.
 */
import { choices, type Choices } from './checklist'

interface Slider {
  /**
   * Tells the slider from button answers, whose `type` is 'multiple'.
   */
  type: 'slider'
  sliderOptions: { value: number; options: { floor: number; ceil: number; step: number; precision: number } }
}
export interface BikeInspectionItem {
  hashValue: string
  label: string
  values: Choices | Slider
}

const item = (hashValue: string, label: string, values: Choices | Slider): BikeInspectionItem => ({
  hashValue,
  label,
  values,
})

const starts = choices('Common.YES', 'INSPECTIONS.W_DIFFICULTY', 'Common.NO')
/**
 * The order of the labels sets value and colour: yes is 1 and red here, but 0 and green in
 * `yesNo`. Pick the set by which answer is the good one.
 */
const noYes = choices('Common.NO', 'Common.YES')
const yesNo = choices('Common.YES', 'Common.NO')
const smoke = choices('Common.NO', 'INSPECTIONS.BLACK', 'INSPECTIONS.WHITE')
const chain = choices('CHECKUP_VALUES.CORRECT', 'INSPECTIONS.LOOSE', 'INSPECTIONS.CROOKED')
const pads = choices('CHECKUP_VALUES.CORRECT', 'INSPECTIONS.HALF_LIFE', 'CHECKUP_VALUES.REPLACE')
const brake = choices('CHECKUP_VALUES.CORRECT', 'INSPECTIONS.LOW', 'INSPECTIONS.DOESNT_BRAKE')
const suspension = choices('INSPECTIONS.GOOD_STATUS', 'CHECKUP_VALUES.SMALL_LEAK', 'INSPECTIONS.MAJOR_LEAK')
const tyre = choices('INSPECTIONS.GOOD_STATUS', 'INSPECTIONS.THREE_QUARTERS', 'INSPECTIONS.MEDIUM_LIFE')
const lamp = choices('DIAGNOSTIC.OFF', 'DIAGNOSTIC.ON')
/** Volts. */
const battery: Slider = {
  type: 'slider',
  sliderOptions: { value: 1.1, options: { floor: 1.1, ceil: 13, step: 0.1, precision: 1 } },
}

/**
 * The keys check_engine, abs and traccion_control also occur in inspectionChecklist.ts with other
 * answers: check_engine 1 is yes here and broken there. An answer must be read with the table it
 * was given from.
 */
export const BIKE_INSPECTION_VALUES: readonly BikeInspectionItem[] = [
  item('moto_enciende', 'INSPECTIONS.MOTO_ON', starts),
  item('presenta_ruidos', 'INSPECTIONS.MOTOR_NOISES', noYes),
  item('prueba_dinamica', 'INSPECTIONS.DYNAMIC_TEST', yesNo),
  item('humo', 'INSPECTIONS.SMOKE', smoke),
  item('voltaje_bateria', 'INSPECTIONS.BATTERY_VOLTAGE', battery),
  item('tension_cadena', 'INSPECTIONS.CHAIN_OR_BRAND', chain),
  item('visual_frenos_del', 'INSPECTIONS.VISUAL_FRONT', pads),
  item('visual_frenos_tras', 'INSPECTIONS.VISUAL_REARBALL', pads),
  item('sensibilidad_freno_del', 'INSPECTIONS.FRONT_BRAKE', brake),
  item('sensibilidad_freno_tras', 'INSPECTIONS.REAR_BRAKE', brake),
  item('visual_susp_del', 'INSPECTIONS.FRONT_SUSPENSION_2', suspension),
  item('visual_susp_tras', 'INSPECTIONS.REAR_SUSPENSION', suspension),
  item('visual_llanta_del', 'INSPECTIONS.FRONT_TIRE', tyre),
  item('visual_llanta_tras', 'INSPECTIONS.BACK_TIRE', tyre),
  item('check_engine', 'CHECKUP_VALUES.CHECK_ENGINE', noYes),
  item('abs', 'CHECKUP_VALUES.ABS', lamp),
  item('traccion_control', 'INSPECTIONS.CONTROL_TRACTION', lamp),
]

/**
 * A bound left out is open. A reading of 11.9 lies between 10.1 and 11.91 and gives 10, one of
 * 12.4 lies between 12 and 12.46 and gives 60. The band without bounds has to stay last, or it
 * would hide those after it.
 */
interface BatteryBand {
  min?: number
  max?: number
  percentage: number
  resultClass: string
}

/** Charge by volts: the first band that holds counts, the last one always does. */
export const BATTERY_BANDS: readonly BatteryBand[] = [
  { max: 10, percentage: 0, resultClass: 'btn-danger' },
  { min: 10.1, max: 11.91, percentage: 10, resultClass: 'btn-danger' },
  { min: 12, max: 12.46, percentage: 60, resultClass: 'btn-warning' },
  { min: 12.5, max: 12.8, percentage: 80, resultClass: 'bg-success lt' },
  { min: 12.9, percentage: 100, resultClass: 'bg-green dk' },
  { percentage: 0, resultClass: 'btn-danger' },
]
