import { Stepper } from 'vant/es'
import 'vant/es/stepper/style/index'
import { mend, nameByRow } from './mend'

/** Its buttons are drawn signs, and its field is named by the row. */
export default mend(Stepper, (stepper) => {
  stepper.querySelector('.van-stepper__minus')?.setAttribute('aria-label', '减少')
  stepper.querySelector('.van-stepper__plus')?.setAttribute('aria-label', '增加')
  const field = stepper.querySelector('input')
  const name = stepper.getAttribute('aria-label')
  if (name) field?.setAttribute('aria-label', name)
  else nameByRow(field)
  if (field?.ariaValueMax === 'Infinity') field.removeAttribute('aria-valuemax')
})
