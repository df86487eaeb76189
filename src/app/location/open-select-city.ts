import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, InputsOf, openModal } from '@/shared/once/open-modal';

import { CityChoice, CountryChoice } from './city-choice';
import type { SelectCityModal } from './select-city-modal';

/** The role is "select" when somebody has chosen a city. */
export function openSelectCity(
  modals: ModalController,
  input: InputsOf<SelectCityModal>,
): Promise<Closed<{ countryItem: CountryChoice; cityItem: CityChoice }>> {
  const modal = import('./select-city-modal').then((code) => code.SelectCityModal);
  return openModal(modals, modal, input);
}
