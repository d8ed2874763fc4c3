/*
 * Describes the vehicle inspection as sections of questions, each with its answers and a note.
 * Every question goes through `item`, which derives the key of the note, and takes its answers
 * from the sets below, where the position of a label decides its value and colour. What a vehicle
 * gets is decided twice, by the types of the section and then by those of the question. Since many
 * questions share one answer set, reordering its labels changes the meaning of a value for all of
 * them.
 */
import { choices, type Choices } from './checklist'

/**
 * One question, with an answer under one key and a free note under another.
 */
export interface InspectionItem {
  /**
   * Names the answer and differs between questions with the same label: check_engine and
   * check_engine_scann both read CHECK_ENGINE but keep separate answers.
   */
  hashValue: string
  /** The key of the note. */
  hashDesc: string
  /** Title of the note, if not the usual one. */
  descLabel?: string
  /**
   * Either a dictionary key or the text to show; not unique, so it cannot identify a question.
   */
  label: string
  /**
   * Narrows the types of the section and cannot widen them. A question for [1, 2] in a section for
   * [1, 3], such as rotulas, shows for type 1 only.
   */
  vehicleTypeShow: number[]
  /**
   * Two or three buttons; unlike the motorcycle inspection, there is no slider here.
   */
  values: Choices
}
/**
 * A heading with the questions below it, kept in the order in which they are listed.
 */
export interface InspectionSection {
  head: string
  /** What customers read above it for vehicles other than cars. */
  altHead?: string
  /**
   * Identifies the section independently of its heading. The numbers in it are not positions:
   * group3Fluids comes before group3.
   */
  group: string
  /**
   * Checked before the questions. The electric section is open to types 1, 2 and 3, yet of its
   * fifteen questions type 1 gets all, type 2 nine and type 3 six.
   */
  vehicleTypeShow: number[]
  /**
   * May hold questions for different types side by side, so a section can look quite different
   * from one vehicle to the next.
   */
  children: InspectionItem[]
}

/**
 * The note key defaults to the question key plus _desc, so 'escape' gives 'escape_desc' and
 * renaming the question renames its note as well. `note` is spread last so that it can replace
 * that default, as discos_traseros does with 'discos_tambor_desc'. Leave `hashDesc` out rather
 * than passing undefined, which would overwrite the default.
 */
const item = (
  hashValue: string,
  label: string,
  vehicleTypeShow: number[],
  values: Choices,
  note: { hashDesc?: string; descLabel?: string } = {},
): InspectionItem => ({ hashValue, hashDesc: `${hashValue}_desc`, label, vehicleTypeShow, values, ...note })

/**
 * By its position, a part that the vehicle doesn't have gets value 2 and the red button, while a
 * broken one gets 1 and yellow.
 */
const indicator = choices('CHECKUP_VALUES.CORRECT', 'CHECKUP_VALUES.BROKEN', 'CHECKUP_VALUES.DOESNT_HAVE')
/**
 * No comes first because it is the good answer to the questions that use it: a lit warning or a
 * stored code is a yes, value 1 and red.
 */
const noYes = choices('Common.NO', 'Common.YES')
/**
 * Plain texts that read the same in every language; `scannerCode` offers the same kind of answers
 * through dictionary keys.
 */
const warningLamp = choices('Off', 'Error')
const scannerCode = choices('DIAGNOSTIC.OFF', 'Common.ERROR')
/**
 * MISSING and MISSING_1 are two separate keys for values 1 and 2, so both need a text that tells
 * the degrees apart.
 */
const fluidLevel = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.MISSING', 'CHECKUP_VALUES.MISSING_1')
/**
 * Differs from `turnsOn` in the middle answer only, so the values of both sets compare alike.
 */
const works = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.NOT_WORKING', 'Common.DOESNT_HAVE')
const turnsOn = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.DOESNT_TURN_ON', 'Common.DOESNT_HAVE')
/**
 * Shares its first two answers with `wear`, but value 2 means that the part is absent here and
 * that it needs replacing there.
 */
const condition = choices('OK', 'Regular', 'Common.DOESNT_HAVE')
const leak = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.SMALL_LEAK', 'CHECKUP_VALUES.BIG_LEAK')
/**
 * Has the values of `fluidLevel`; only the first label differs, being the text OK instead of a
 * key.
 */
const brakeFluid = choices('OK', 'CHECKUP_VALUES.MISSING', 'CHECKUP_VALUES.MISSING_1')
/**
 * The motorcycle inspection has a set of the same name whose first label is
 * CHECKUP_VALUES.CORRECT. The two are separate, and a change here does not reach it.
 */
const pads = choices('OK', 'INSPECTIONS.HALF_LIFE', 'CHECKUP_VALUES.REPLACE')
const discs = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.LOT_WEAR', 'CHECKUP_VALUES.REPLACE')
const wear = choices('OK', 'Regular', 'CHECKUP_VALUES.REPLACE')
const paint = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.MISTREATED', 'CHECKUP_VALUES.VERY_MISTREATED')
/**
 * Same degrees as `fairingFixing`, with a plain OK in place of the dictionary key.
 */
const cabFixing = choices('OK', 'CHECKUP_VALUES.LOOSE', 'CHECKUP_VALUES.NO_CLAMPING')
const fairingFixing = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.LOOSE', 'CHECKUP_VALUES.NO_CLAMPING')
/**
 * Used for pedals and windows. The last answer is a plain No, where `locks` says that the part is
 * absent.
 */
const operation = choices('OK', 'Common.DAMAGED', 'No')
const locks = choices('OK', 'Common.DAMAGED', 'Common.DOESNT_HAVE')
const exhaust = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.LINED', 'CHECKUP_VALUES.VERY_DAMAGED')
/**
 * Ends with BROKEN_2 as value 2, while `seat` has the same label as value 1. Compare such answers
 * by set and value, not by label.
 */
const mirror = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.CRASHED', 'CHECKUP_VALUES.BROKEN_2')
const upholstery = choices('OK', 'CHECKUP_VALUES.CARELESS', 'CHECKUP_VALUES.DAMAGED')
const seat = choices('CHECKUP_VALUES.OK', 'CHECKUP_VALUES.BROKEN_2', 'Common.DOESNT_HAVE')
/**
 * Absence is the red answer here, so a vehicle without an extinguisher ranks below one whose
 * extinguisher is broken.
 */
const equipment = choices('OK', 'CHECKUP_VALUES.BROKEN', 'Common.DOESNT_HAVE')

/** Only items of a section that shows are shown. */
export const CHECKUP_VALUES: readonly InspectionSection[] = [
  {
    head: 'CHECKUP_VALUES.DASHBOARD_INDICATORS',
    group: 'group1',
    vehicleTypeShow: [1, 3],
    children: [
      item('check_engine', 'CHECKUP_VALUES.CHECK_ENGINE', [1, 3], indicator),
      item('nivel_aceite', 'CHECKUP_VALUES.OIL_LEVEL', [1, 3], indicator),
      item('sistema_enfriamiento', 'CHECKUP_VALUES.COOLING_SYSTEM', [1, 3], indicator),
      item('sistema_frenos', 'CHECKUP_VALUES.BRAKES_SYSTEM', [1, 3], indicator),
      item('sistema_airbag', 'CHECKUP_VALUES.AIRBAG_SYSTEM', [1, 3], indicator),
      item('sistema_bloqueo', 'CHECKUP_VALUES.LOCK_SYSTEM_2', [1, 3], indicator),
      item('sistema_luces', 'CHECKUP_VALUES.LIGHTS_SYSTEM', [1, 3], indicator),
      item('sistema_traccion', 'CHECKUP_VALUES.TRACTION_SYSTEM', [1, 3], indicator),
      item('sistema_neumaticos', 'CHECKUP_VALUES.TIRE_LIFE_2', [1, 3], indicator),
      item('bateria', 'CHECKUP_VALUES.BATTERY_2', [1, 3], indicator),
      item('check_engine_moto', 'CHECKUP_VALUES.CHECK_ENGINE', [2], noYes, {
        hashDesc: 'check_engine_desc',
        descLabel: 'Códigos',
      }),
      item('abs', 'CHECKUP_VALUES.ABS', [2], warningLamp),
      item('traccion_control', 'CHECKUP_VALUES.CONTROL_TRACTION', [2], warningLamp),
    ],
  },
  {
    head: 'DIAGNOSTIC.SCANNER',
    group: 'group2',
    vehicleTypeShow: [2],
    children: [
      item('check_engine_scann', 'CHECKUP_VALUES.CHECK_ENGINE', [2], noYes, { descLabel: 'Códigos' }),
      item('codigos_pasados', 'DIAGNOSTIC.PAST_CODES', [2], scannerCode, { descLabel: 'Códigos' }),
      item('abs_scann', 'CHECKUP_VALUES.ABS', [2], scannerCode),
      item('traccion_control_scann', 'CHECKUP_VALUES.PRESENT_ERRORS', [2], scannerCode),
    ],
  },
  {
    head: 'DIAGNOSTIC.FLUID_INSPECTION',
    group: 'group3Fluids',
    vehicleTypeShow: [2],
    children: [
      item('lvl_aceite_motor', 'CHECKUP_VALUES.ENGINE_OIL_LEVEL', [2], fluidLevel),
      item('lvl_aceite_transmision', 'CHECKUP_VALUES.TRANSMISSION_OIL_LEVEL', [2], fluidLevel),
      item('lvl_aceite_cardan', 'CHECKUP_VALUES.U_JOINT_OIL_LEVEL', [2], fluidLevel),
      item('lvl_anticongelante', 'CHECKUP_VALUES.ANTIFREEZE_LEVEL', [2], fluidLevel),
      item('lvl_liq_fren_del', 'CHECKUP_VALUES.FRONT_BRAKES_LIQUID_LEVEL', [2], fluidLevel),
      item('lvl_liq_fren_tras', 'CHECKUP_VALUES.REAR_BRAKES_LIQUID_LEVEL', [2], fluidLevel),
    ],
  },
  {
    head: 'DIAGNOSTIC.ELECTRIC_SYSTEM',
    altHead: 'SISTEMA DE LUCES',
    group: 'group3',
    vehicleTypeShow: [1, 2, 3],
    children: [
      item('luces_altas', 'CHECKUP_VALUES.HIGH_LIGHTS', [1, 2], works),
      item('luces_bajas', 'CHECKUP_VALUES.LOW_LIGHTS', [1, 2], works),
      item('direccionales_del_der', 'CHECKUP_VALUES.FRONT_RIGHT_TURN_LIGHT', [1, 2], turnsOn),
      item('direccionales_del_izq', 'CHECKUP_VALUES.FRONT_LEFT_TURN_LIGHT', [1, 2], turnsOn),
      item('direccionales_tras_der', 'CHECKUP_VALUES.REAR_RIGHT_TURN_LIGHT', [1, 2], turnsOn),
      item('direccionales_tras_izq', 'CHECKUP_VALUES.REAR_LEFT_TURN_LIGHT', [1, 2], turnsOn),
      item('luz_freno', 'CHECKUP_VALUES.BRAKE_LIGHT', [1, 2], works),
      item('cuartos', 'CHECKUP_VALUES.HEADLIGHTS', [1, 2], works),
      item('intermitentes', 'CHECKUP_VALUES.FLASHERS', [1, 3], works),
      item('reversa', 'CHECKUP_VALUES.REVERSE', [1, 3], works),
      item('luz_cortesia', 'CHECKUP_VALUES.CABIN_LIGHT', [1, 3], works),
      item('radio', 'CHECKUP_VALUES.RADIO', [1, 3], works),
      item('encendedor', 'CHECKUP_VALUES.LIGHTER', [1, 3], works),
      item('claxon', 'CHECKUP_VALUES.HORN', [1, 2], works),
      item('limpiadores', 'CHECKUP_VALUES.CLEANERS', [1, 3], works),
    ],
  },
  {
    head: 'DIAGNOSTIC.MOTOR',
    group: 'group4',
    vehicleTypeShow: [1, 2, 3],
    children: [
      item('aceite', 'CHECKUP_VALUES.OIL', [1, 3], condition),
      item('filtro_aceite', 'CHECKUP_VALUES.OIL_FILTER_2', [1, 3], condition),
      item('filtro_gasolina', 'CHECKUP_VALUES.FUEL_FILTER', [1, 3], condition),
      item('filtro_aire', 'CHECKUP_VALUES.AIR_FILTER', [1, 3], condition),
      item('bujias', 'CHECKUP_VALUES.PLUGS', [1, 3], condition),
      item('anticongelante', 'CHECKUP_VALUES.ANTI_LONGING_LIQUID', [1, 3], condition),
      item('caja_cambios', 'CHECKUP_VALUES.GEARBOX', [1, 3], condition),
      item('clutch', 'CHECKUP_VALUES.REPORATIC_FAILURE', [1, 3], condition),
      item('soportes_motor', 'CHECKUP_VALUES.ENGINE_MOUNTS', [1, 3], condition),
      item('fugas_aceite_der', 'CHECKUP_VALUES.RIGHT_SIDE_OIL_LEAK', [2], leak),
      item('fugas_aceite_izq', 'CHECKUP_VALUES.LEFT_SIDE_OIL_LEAK', [2], leak),
      item('fugas_aceite_sup', 'CHECKUP_VALUES.TOP_OIL_LEAK', [2], leak),
      item('fugas_aceite_inf', 'CHECKUP_VALUES.BOTTOM_OIL_LEAK', [2], leak),
    ],
  },
  {
    head: 'DIAGNOSTIC.BRAKES',
    group: 'group5',
    vehicleTypeShow: [1, 2, 3],
    children: [
      item('liquido_frenos', 'CHECKUP_VALUES.LIQUID_LEVEL_OF_BRAKES', [1, 3], brakeFluid),
      item('balatas_delanteras', 'CHECKUP_VALUES.FRONT_BRAKE_PADS', [1, 3], pads),
      item('discos_delanteros', 'CHECKUP_VALUES.FRONT_DISCS', [1, 2], discs),
      item('balatas_traseras', 'CHECKUP_VALUES.REAR_BRAKE_PADS', [1, 3], pads),
      item('discos_traseros', 'CHECKUP_VALUES.REAR_DISCS', [1, 2], discs, { hashDesc: 'discos_tambor_desc' }),
      item('baleros_maza', 'CHECKUP_VALUES.MACE_BEARINGS', [1, 3], wear),
    ],
  },
  {
    head: 'DIAGNOSTIC.SUSPENSION',
    group: 'group6',
    vehicleTypeShow: [1, 3],
    children: [
      item('amortiguadores_delantaeros', 'CHECKUP_VALUES.FRONT_SUSPENSION', [1, 3], wear),
      item('amortiguadores_traseros', 'CHECKUP_VALUES.REAR_SHOCK_ABSORBERS', [1, 3], wear),
      item('rotulas', 'CHECKUP_VALUES.PADS', [1, 2], wear),
      item('horquillas', 'CHECKUP_VALUES.FORKS', [1, 2], wear),
      item('vieletas', 'CHECKUP_VALUES.CONNECTING_RODS', [1, 2], wear),
      item('varilla_estabilizadora', 'CHECKUP_VALUES.STABILIZER_ROD', [1, 2], wear),
      item('fluido_direccion_hidraulica', 'CHECKUP_VALUES.HYDRAULIC_STEERING_FLUID', [1, 2], wear),
    ],
  },
  {
    head: 'DIAGNOSTIC.BODY_CHASSIS',
    group: 'group7',
    vehicleTypeShow: [1, 2, 3],
    children: [
      item('pintura_general', 'CHECKUP_VALUES.GENERAL_PAINT', [1, 2], paint),
      item('fijacion_cabina_chasis', 'CHECKUP_VALUES.CAB_FIXING_CHASSIS', [1, 3], cabFixing),
      item('fijacion_carenado', 'CHECKUP_VALUES.FIXING_CARENADO', [2], fairingFixing),
      item('funcionamiento_pedales', 'CHECKUP_VALUES.PEDAL_OPERATION', [1, 3], operation),
      item('puertas_chapas', 'CHECKUP_VALUES.DOORS_AND_HANDLES', [1, 3], locks),
      item('cristales_seguros', 'CHECKUP_VALUES.SAFES_AND_CRYSTALS', [1, 3], operation),
      item('escape', 'CHECKUP_VALUES.EXHAUST', [1, 2], exhaust),
      item('espejo_der', 'CHECKUP_VALUES.RIGHT_MIRROR', [1, 2], mirror),
      item('espejo_izq', 'CHECKUP_VALUES.LEFT_MIRROR', [1, 2], mirror),
      item('asientos_vestiduras', 'CHECKUP_VALUES.SEATS', [1, 3], upholstery),
      item('asiento_piloto', 'CHECKUP_VALUES.PILOT_SEAT', [2], seat),
      item('asiento_copiloto', 'CHECKUP_VALUES.PASSENGER_SEAT', [2], seat),
      item('aire_acondicionado', 'CHECKUP_VALUES.AIR_CONDITIONING', [1, 3], equipment),
      item('extintor', 'CHECKUP_VALUES.FIRE_EXTINGUISHER', [1, 3], equipment),
      item('cinturon', 'CHECKUP_VALUES.SEAT_BELT', [1, 3], equipment),
    ],
  },
]
