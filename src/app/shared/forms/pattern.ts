import { Injectable } from '@angular/core';

/** National numbers, without their calling code and with or without one leading zero. */
const telephones: Record<string, RegExp> = {
  82: /^0?1[0-9]{9}$/,
  84: /^0?(3|5|7|8|9)[0-9]{8}$/,
  63: /^0?9[0-9]{9}$/,
  1: /^0?[2-9][0-9]{9}$/,
  64: /^0?2[0-9]{7,8}$/,
  81: /^0?([789]0)[0-9]{8}$/,
  86: /^0?1[3-9][0-9]{9}$/,
  66: /^0?[689][0-9]{8}$/,
  60: /^0?1[0-9]{7,9}$/,
  62: /^0?8[1-9][0-9]{6,9}$/,
  856: /^0?20[2-9][0-9]{6}$/,
  49: /^0?1[5-7][0-9]{7,9}$/,
  65: /^0?8[1-9][0-9]{6}$/,
  855: /^0?[1-9][0-9]{7,8}$/,
  61: /^0?4[0-9]{8}$/,
  95: /^0?9[0-9]{8,9}$/,
};
const anyTelephone = /^[0-9]{6,15}$/;

/** What the inputs of forms are checked against. A pattern without anchors may match anywhere in the text. */
@Injectable({ providedIn: 'root' })
export class Pattern {
  decimal(): RegExp {
    return /\d+\.?\d*/;
  }

  price(): RegExp {
    return /^[+-]?[0-9]{1,3}(?:[0-9]{3})*(?:\.[0-9]{1,2})?$/;
  }

  percent(): RegExp {
    return /(^100(\.0{1,2})?$)|(^([1-9]([0-9])?|0)(\.[0-9]{1,2})?$)/;
  }

  number(): RegExp {
    return /^[0-9]*$/;
  }

  url(): RegExp {
    return /(?:https?:\/\/(?:www\.|(?!www))|www\.)(?:[a-zA-Z0-9][a-zA-Z0-9-]+[a-zA-Z0-9]|[a-zA-Z0-9]+)\.\S{2,}/;
  }

  youtube(): RegExp {
    return /^(?:(?:https?:)?\/\/)?(?:(?:www|m)\.)?(?:youtube\.com|youtu\.be)\/(?:[\w-]+\?v=|embed\/|v\/)?[\w-]+\S*$/;
  }

  telephone(callingCode?: string | number | null): RegExp {
    return telephones[callingCode ?? ''] ?? anyTelephone;
  }
}
